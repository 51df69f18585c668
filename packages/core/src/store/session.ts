import type { EntityMeta } from "../record/entityMeta";
import type { SceneContent } from "../scene/sceneContent";
import type { DocumentRecord, ProjectManifest, RecoveryReport } from "./records";

/** What opening or creating a project gives the interface. */
export interface ProjectSession {
  /** The project folder, always with "/". */
  readonly path: string;
  readonly manifest: ProjectManifest;
  readonly recovery: RecoveryReport;
  /** null when none is known on this machine. */
  readonly lastPlace: WritingPlace | null;
  /** null when everything was saved the last time. */
  readonly unsaved: UnsavedWork | null;
}

/** What the author has written and the project's folder does not take: its disk is full, can only be read, or is gone. */
export interface UnsavedWork {
  readonly outline: ProjectManifest | null;
  readonly texts: readonly UnsavedText[];
  /** Notes, boards and the like, by a name for each kind. */
  readonly records: Readonly<Record<string, readonly UnsavedRecord[]>>;
}

export interface UnsavedText {
  /** As the disk had it. */
  readonly record: DocumentRecord;
  readonly written: SceneContent;
  /** For what was typed before the scene was read: the paragraph behind which it goes, and there is nothing else in `written`. */
  readonly behind?: number;
}

export interface UnsavedRecord<T extends EntityMeta = EntityMeta> {
  /** null when it is new. */
  readonly onDisk: T | null;
  readonly record: T;
}

/** Where the author was writing when a scene was saved. */
export interface WritingPlace {
  readonly nodeId: string;
  /** A top-level block, and the place inside it. */
  readonly block: number;
  readonly offset: number;
  /** In milliseconds. */
  readonly at: number;
}

/** An entry of "recent-projects.json". */
export interface RecentProject {
  readonly path: string;
  /** Known once the project was opened. */
  readonly id?: string;
  readonly title: string;
  /** Empty for a copy that nobody has opened yet. */
  readonly openedAt: string;
  readonly series?: string;
  readonly seriesOrder?: number;
  readonly archived?: true;
}

/** What comes of duplicating a project. */
export interface Duplication {
  /** Headed by the new project. */
  readonly recents: readonly RecentProject[];
  /** Files that could not be copied, by their path within the project. */
  readonly leftBehind: readonly string[];
}

/** One automatic copy of a scene; savedAt is when the text it holds was saved. */
export interface DocumentBackupRef {
  readonly name: string;
  readonly savedAt: string;
}

export interface LoadedImage {
  readonly mime: string;
  readonly bytes: Uint8Array;
}
