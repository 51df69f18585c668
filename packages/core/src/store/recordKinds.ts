import type { Board } from "../boards/board";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import type { LayoutRecord } from "../layout/layoutRecord";
import type { Bookmark, Note } from "../notes/note";
import type { EntityMeta } from "../record/entityMeta";
import { InvalidProjectError, NotFoundError } from "../record/errors";
import { isId } from "../record/id";
import { contentPlainText } from "../scene/nodeText";
import { readFirstPiece } from "./firstPiece";
import type { ProjectPaths, RecordFolder } from "./projectPaths";
import type { RecordPlace } from "./recordFiles";
import type { AssetRecord, DocumentRecord, ProjectManifest } from "./records";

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
export const NOTE = kindOf<Note>("notes", "note");
export const BOOKMARK = kindOf<Bookmark>("bookmarks", "bookmark");
export const GLOSSARY_ENTRY = kindOf<GlossaryEntry>("glossary", "glossary");
export const BOARD = kindOf<Board>("lore", "board");
export const LAYOUT = kindOf<LayoutRecord>("layout", "layout");
export const ASSET = kindOf<AssetRecord>("assets", "asset");

export const ALL = [DOCUMENT, NOTE, BOOKMARK, GLOSSARY_ENTRY, BOARD, LAYOUT, ASSET] as const;

export function placeOf<T extends EntityMeta>(paths: ProjectPaths, kind: RecordKind<T>, id: string): RecordPlace<T> {
  const name = kind.entity === "document" ? "documento" : "registro";
  return {
    file: paths.record(kind.folder, id),
    backupsDir: paths.recordBackupsDir(kind.folder, id),
    isSound: kind.isSound,
    readPiece: kind.readPiece,
    textOf: kind.textOf,
    missingError: () => new NotFoundError(kind.entity, id),
    damagedError: () => new InvalidProjectError(`${name} con forma inesperada.`),
  };
}

export function manifestPlace(paths: ProjectPaths): RecordPlace<ProjectManifest> {
  return {
    file: paths.manifest,
    backupsDir: paths.manifestBackupsDir,
    isSound: isManifest,
    missingError: () => new InvalidProjectError("no se encontró project.json."),
    damagedError: (cause) => new InvalidProjectError(`project.json está dañado (${cause}).`),
  };
}

/** The id also names the project's search index, a file outside the project, so a foreign one must be a real id. */
export function isManifest(value: unknown): value is ProjectManifest {
  return hasRev(value) && isId(value.id) && "binder" in value && Array.isArray(value.binder);
}

export function isDocument(value: unknown): value is DocumentRecord {
  return hasRev(value) && "nodeId" in value && typeof value.nodeId === "string";
}

function kindOf<T extends EntityMeta>(folder: RecordFolder, entity: string): RecordKind<T> {
  return { folder, entity, isSound: (value): value is T => hasRev(value) && typeof value.id === "string" };
}

function hasRev(value: unknown): value is { readonly rev: number; readonly id?: unknown } {
  return typeof value === "object" && value !== null && "rev" in value && typeof value.rev === "number";
}
