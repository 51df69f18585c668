import type { BinderNode } from "../binder/binderNode";
import type { ProjectGoals } from "../goals/projectGoals";
import type { WritingSettings } from "../goals/writingSettings";
import type { LoreSettings } from "../lore/loreSettings";
import type { EntityMeta } from "../record/entityMeta";
import type { SceneContent } from "../scene/sceneContent";
import type { OutlineSave } from "../sync/outlineSaves";

/** The file "project.json": the book's title, its settings and its outline. */
export interface ProjectManifest extends EntityMeta {
  readonly title: string;
  readonly language: string;
  readonly binder: readonly BinderNode[];
  readonly author?: string;
  readonly goals?: ProjectGoals;
  readonly writing?: WritingSettings;
  readonly lore?: LoreSettings;
  /** What it was made from. */
  readonly saves?: readonly OutlineSave[];
}

/** Everything but the list of nodes, which grows with the book. */
export type ManifestDetails = Omit<ProjectManifest, "binder">;

/** The text of one scene. Its id is the id of the scene's node in the binder. */
export interface DocumentRecord extends EntityMeta {
  readonly nodeId: string;
  readonly content: SceneContent;
  /** What an import put into the outline, which is written after the texts: a power cut in between leaves only this. */
  readonly imported?: Pick<BinderNode, "title" | "loreKind" | "source">;
  /** The chapters whose text stands in this scene again. The outline, which is written after it, may still show them. */
  readonly joined?: readonly JoinedChapter[];
}

export interface JoinedChapter extends Pick<EntityMeta, "id"> {
  /** When the text was saved that stands there. Whatever the chapter has been given since does not. */
  readonly savedAt: string;
  readonly joinedAt: string;
}

/** An image or a font of the project; its bytes lie beside the record. */
export interface AssetRecord extends EntityMeta {
  readonly name: string;
  readonly mime: string;
  readonly ext: string;
  readonly size: number;
  readonly font?: { readonly family: string; readonly weight: number; readonly italic: boolean };
  readonly tags?: readonly string[];
}

/** One kept version of a scene. */
export interface SnapshotRef {
  readonly id: string;
  readonly documentId: string;
  readonly createdAt: string;
  readonly rev: number;
  readonly label: string | null;
}

/** The records whose own files are damaged or gone, by their ids. */
export interface DamagedRecords {
  /** Only an older copy or a part of them could be read. */
  readonly restoredFromBackup: readonly string[];
  /** Scenes with a text of which nothing can be read any more. */
  readonly lostScenes: readonly string[];
  /** Whatever else can't be read, by its path: "layout/01ARZ….json". No list shows it. */
  readonly lostRecords: readonly string[];
}

/** What opening a project repaired, and what later loads had to take from a copy. */
export interface RecoveryReport extends DamagedRecords {
  readonly uncleanShutdown: boolean;
  /** Files whose interrupted write was completed. */
  readonly promoted: readonly string[];
  /** Files whose leftover temporary file was set aside. */
  readonly discarded: readonly string[];
  readonly manifestRestoredFromBackup: boolean;
  /** Ids of scenes that had a text and no place in the outline. They have one now. */
  readonly foundScenes: readonly string[];
  /** Another computer had written at the same time, and its text stands beside the other now. */
  readonly hasCopies: boolean;
  /** The disk takes nothing now, but everything can be read. */
  readonly cannotSave: boolean;
}
