import type { Board } from "../boards/board";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import type { ImportReport } from "../import/importReport";
import type { LayoutRecord } from "../layout/layoutRecord";
import type { Bookmark, Note } from "../notes/note";
import type { AssetRecord, DocumentRecord, ProjectManifest, RecoveryReport, SnapshotRef } from "./records";

/**
 * The storage of one open project. A save names the revision that the caller has seen and comes back with the next one;
 * it fails with a `RevisionConflictError` rather than write over a change that the caller has not seen.
 * Lists have no order and hold deleted records too.
 */
export interface ProjectStore {
  /** What opening repaired, and since then every record that had to come from one of its copies. */
  readonly lastRecovery: RecoveryReport;

  getManifest(): Promise<ProjectManifest>;
  saveManifest(manifest: ProjectManifest, expectedRev: number): Promise<ProjectManifest>;

  loadDocument(id: string): Promise<DocumentRecord>;
  saveDocument(document: DocumentRecord, expectedRev: number): Promise<DocumentRecord>;
  /** Names of the scene's automatic copies, newest first. */
  listDocumentBackups(id: string): Promise<readonly string[]>;
  loadDocumentBackup(id: string, name: string): Promise<DocumentRecord>;

  loadNote(id: string): Promise<Note>;
  saveNote(note: Note, expectedRev: number): Promise<Note>;
  listNotes(): Promise<readonly Note[]>;

  loadBookmark(id: string): Promise<Bookmark>;
  saveBookmark(bookmark: Bookmark, expectedRev: number): Promise<Bookmark>;
  listBookmarks(): Promise<readonly Bookmark[]>;

  loadGlossaryEntry(id: string): Promise<GlossaryEntry>;
  saveGlossaryEntry(entry: GlossaryEntry, expectedRev: number): Promise<GlossaryEntry>;
  listGlossary(): Promise<readonly GlossaryEntry[]>;

  loadBoard(id: string): Promise<Board>;
  saveBoard(board: Board, expectedRev: number): Promise<Board>;
  listBoards(): Promise<readonly Board[]>;

  loadLayout(id: string): Promise<LayoutRecord>;
  saveLayout(layout: LayoutRecord, expectedRev: number): Promise<LayoutRecord>;
  listLayouts(): Promise<readonly LayoutRecord[]>;

  /** Takes an image or a font in, whatever its name says it is. */
  createAsset(fileName: string, bytes: Uint8Array): Promise<AssetRecord>;
  loadAsset(id: string): Promise<AssetRecord>;
  saveAsset(asset: AssetRecord, expectedRev: number): Promise<AssetRecord>;
  listAssets(): Promise<readonly AssetRecord[]>;
  loadAssetBytes(id: string): Promise<Uint8Array>;

  /** Keeps the scene's text as it lies on the disk. */
  createSnapshot(documentId: string, label?: string): Promise<SnapshotRef>;
  /** Oldest first. */
  listSnapshots(documentId: string): Promise<readonly SnapshotRef[]>;
  loadSnapshot(documentId: string, snapshotId: string): Promise<DocumentRecord>;

  /** Answers the path of the written file. */
  saveImportReport(id: string, report: ImportReport): Promise<string>;
}
