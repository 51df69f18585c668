import { mendBinder } from "../binder/mendBinder";
import { readBinder } from "../binder/readBinder";
import type { Board } from "../boards/board";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import type { LayoutRecord } from "../layout/layoutRecord";
import { isLayoutBundle } from "../layout/validateLayout";
import type { Bookmark, Note } from "../notes/note";
import { type EntityMeta, readRev } from "../record/entityMeta";
import { InvalidProjectError, NotFoundError } from "../record/errors";
import { isId } from "../record/id";
import { fieldsOf, isRec, isText, isTextList, orAbsent, type Test } from "../record/storedValues";
import { withShortTitle } from "../record/withShortTitle";
import { contentPlainText } from "../scene/nodeText";
import { readSaves } from "../sync/outlineSaves";
import { readFirstNodes } from "./firstNodes";
import { readFirstPiece } from "./firstPiece";
import type { ProjectPaths, RecordFolder } from "./projectPaths";
import { reasonOf } from "./reasonOf";
import type { RecordPlace } from "./recordFiles";
import type { AssetRecord, DocumentRecord, ProjectManifest } from "./records";

/** What a project is called that has no name. */
export const UNTITLED = "Proyecto sin título";

export interface RecordKind<T extends EntityMeta> {
  readonly folder: RecordFolder;
  /** The word with which a `NotFoundError` names it. */
  readonly entity: string;
  readonly isSound: (value: unknown) => value is T;
  readonly readPiece?: (file: string) => unknown;
  textOf?(record: T): string;
}

export const DOCUMENT: RecordKind<DocumentRecord> = {
  folder: "docs",
  entity: "document",
  isSound: isDocument,
  readPiece: readFirstPiece,
  textOf: ({ content }) => contentPlainText(content),
};
export const NOTE = kindOf<Note>("notes", "note", { text: isText, anchor: isRec });
export const BOOKMARK = kindOf<Bookmark>("bookmarks", "bookmark", { name: isText, anchor: isRec });
export const GLOSSARY_ENTRY = kindOf<GlossaryEntry>("glossary", "glossary", {
  term: isText,
  aliases: isTextList,
  category: orAbsent(isText),
});
export const BOARD = kindOf<Board>("lore", "board", { name: isText });
export const LAYOUT = kindOf<LayoutRecord>("layout", "layout", { title: isText, bundle: isLayoutBundle });
export const ASSET = kindOf<AssetRecord>("assets", "asset", {
  name: isText,
  mime: isText,
  tags: orAbsent(isTextList),
  font: orAbsent((font) => isText(fieldsOf(font).family)),
});

export const ALL = [DOCUMENT, NOTE, BOOKMARK, GLOSSARY_ENTRY, BOARD, LAYOUT, ASSET] as const;

export function placeOf<T extends EntityMeta>(paths: ProjectPaths, kind: RecordKind<T>, id: string): RecordPlace<T> {
  const name = kind.entity === "document" ? "documento" : "registro";
  return {
    file: paths.record(kind.folder, id),
    backupsDir: paths.recordBackupsDir(kind.folder, id),
    isSound: kind.isSound,
    mend: (record) => withOwnId(record, id),
    readPiece: kind.readPiece,
    textOf: kind.textOf,
    missingError: () => new NotFoundError(kind.entity, id),
    damagedError: () => new InvalidProjectError(`${name} con forma inesperada.`),
  };
}

/** In a file that was copied, or came from elsewhere, it may be another's: the next save would land on that one. */
function withOwnId<T extends EntityMeta>(record: T, id: string): T {
  if (record.id === id) return record;
  return { ...record, id, ...("nodeId" in record && { nodeId: id }) };
}

export function manifestPlace(paths: ProjectPaths): RecordPlace<ProjectManifest> {
  return {
    file: paths.manifest,
    backupsDir: paths.manifestBackupsDir,
    isSound: isManifest,
    mend: mendManifest,
    readPiece: readFirstNodes,
    textOf: ({ binder }) => binder.map((node) => node.title).join("\n"),
    missingError: () => new InvalidProjectError("no se encontró project.json."),
    damagedError: (cause) => new InvalidProjectError(`project.json está dañado (${reasonOf(cause)}).`),
  };
}

/** The id also names the project's search index, a file outside the project, so a foreign one must be a real id. */
export function isManifest(value: unknown): value is ProjectManifest {
  return hasRev(value) && isId(value.id) && "binder" in value && Array.isArray(value.binder);
}

/** One odd node must not cost the author the whole outline. */
export function mendManifest(manifest: ProjectManifest): ProjectManifest {
  const { rev, title, author, binder, saves } = manifest;
  return withShortTitle({
    ...manifest,
    rev: readRev(rev),
    title: isText(title) ? title : UNTITLED,
    author: isText(author) ? author : undefined,
    binder: mendBinder(readBinder(binder)),
    saves: readSaves(saves),
  });
}

export function isDocument(value: unknown): value is DocumentRecord {
  return hasRev(value) && "nodeId" in value && typeof value.nodeId === "string";
}

/** The screens take these fields for granted: one record without them would keep the author from all the others. */
function kindOf<T extends EntityMeta>(
  folder: RecordFolder,
  entity: string,
  needed: Partial<Record<keyof T, Test>>,
): RecordKind<T> {
  const tests = Object.entries(needed) as [string, Test][];
  const isSound = (value: unknown): value is T => {
    const stored = fieldsOf(value);
    return hasRev(value) && isText(stored.id) && tests.every(([field, test]) => test(stored[field]));
  };
  return { folder, entity, isSound };
}

function hasRev(value: unknown): value is { readonly rev: number; readonly id?: unknown } {
  return typeof value === "object" && value !== null && "rev" in value && typeof value.rev === "number";
}
