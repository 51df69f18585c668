import { type Binder, type DocumentRecord, type SceneContent, withTextBehind } from "@marlevo/core";
import type { CaretReader, EarlyText, TextReader } from "../projectController";
import type { SaveState } from "../projectState";

/** The text of a scene since it was shown. It knows its own revision, so it can be saved whatever scene is open by then. */
export interface SceneText {
  readonly nodeId: string;
  readonly shownAt: string;
  loadKey: number;
  /** As the disk has it. */
  record: DocumentRecord;
  /** What the disk does not have yet. */
  typed: Typed | null;
  state: SaveState;
  failure?: unknown;
  /** What was typed before the scene was read. Until it is, `typed` holds nothing else. */
  early?: readonly EarlyText[] | undefined;
  /** Its file is being looked at. Until then nobody knows whether this window alone has the text. */
  isLookedAt?: boolean;
}

export interface Typed {
  readonly read: TextReader;
  readonly words: number;
  readonly readCaret?: CaretReader;
  /** In milliseconds. */
  readonly at: number;
}

/** What is to become of some scenes. */
export interface ScenesChange {
  /**
   * By scene; an id without a scene makes a new one, and null is for one that the back end has written already. They are saved
   * in this order: wherever the power goes, each word must stand in one of them, or else in the version kept before.
   */
  readonly texts: ReadonlyMap<string, SceneContent | null>;
  /** The scenes whose texts go into the first one. The outline is saved later, and may not hear of it. */
  readonly joined?: readonly DocumentRecord[];
  /** What the author wanted to have replaced, of one scene. Whatever was typed since goes along, although it is saved. */
  readonly replaced?: SceneContent;
  readonly outline?: (binder: Binder) => Binder;
  /** Where a paragraph of the old texts stands in the new ones, when it went to another scene. */
  readonly follow?: (place: BlockPlace) => BlockPlace;
}

export interface BlockPlace {
  readonly nodeId: string;
  readonly block: number;
}

export function asText(record: DocumentRecord): SceneText {
  return { nodeId: record.nodeId, shownAt: new Date().toISOString(), loadKey: 0, record, typed: null, state: "saved" };
}

/** For what has become a paragraph of its own. */
export function earlyParagraph(alone: SceneContent, block: number): EarlyText {
  return { block, alone, putInto: (text) => ({ content: withTextBehind(text, block, alone), caret: null }) };
}

export function latestOf({ typed, record }: SceneText): SceneContent {
  return typed ? typed.read() : record.content;
}

/** The text becomes JSON only when someone asks, and then once. */
export function once(read: TextReader): TextReader {
  let content: SceneContent | undefined;
  return () => {
    content ??= read();
    return content;
  };
}
