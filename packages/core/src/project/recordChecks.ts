/*
 * Refuses records that do not have the expected form by throwing a TypeError, and returns nothing
 * when all is well. The check for each kind of record first tests its id and the expected
 * revision, then its own fields. The first test that fails ends the check, so its message is the
 * only one that the caller gets.
 */
import { BOARD_KINDS, type Board } from "../boards/board";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import type { LayoutBundle } from "../layout/layoutBundle";
import type { LayoutRecord } from "../layout/layoutRecord";
import { type Validation, validateLayoutDocument, validatePage } from "../layout/validateLayout";
import type { Bookmark, Note, TextAnchor } from "../notes/note";
import type { EntityMeta } from "../record/entityMeta";
import { isId } from "../record/id";
import { isTextUpTo } from "../record/isTextUpTo";
import type { AssetRecord, DocumentRecord } from "../store/records";

/** What reaches the disk is tested here, whoever sends it. A refusal is a sentence for the author. */
export function checkDocument(document: DocumentRecord, expectedRev: number): void {
  check(isSaved(document, expectedRev), "Documento o revisión inválidos.");
}

export function checkBoard(board: Board, expectedRev: number): void {
  check(isSaved(board, expectedRev), "Tablero o revisión inválidos.");
  check(BOARD_KINDS.includes(board.kind) && isTextUpTo(200, board.name), "Tablero inválido.");
  // Counted on the JSON text, so quotes, brackets and escapes use up the limit too.
  check(jsonLengthOf(board.data) <= 2_000_000, "El tablero es demasiado grande.");
}

export function checkLayout(layout: LayoutRecord, expectedRev: number): void {
  check(isSaved(layout, expectedRev), "Maquetación o revisión inválidas.");
  check(isTextUpTo(200, layout.title), "Maquetación inválida.");
  // Without a bundle both parts are undefined: the document still goes to its validator, and the
  // loop has no pages to visit.
  const { document, pages }: Partial<LayoutBundle> = layout.bundle ?? {};
  checkPart(validateLayoutDocument(document), "Documento de maquetación inválido");
  for (const page of pages ?? []) checkPart(validatePage(page), "Página inválida");
  check(jsonLengthOf(layout.bundle) <= 20_000_000, "La maquetación es demasiado grande.");
}

export function checkAsset(asset: AssetRecord, expectedRev: number): void {
  check(isSaved(asset, expectedRev), "Imagen o revisión inválidas.");
  check(isTextUpTo(200, asset.name), "Imagen inválida.");
}

export function checkBookmark(bookmark: Bookmark, expectedRev: number): void {
  check(isSaved(bookmark, expectedRev), "Señalador o revisión inválidos.");
  check(isTextUpTo(200, bookmark.name) && isAnchored(bookmark), "Señalador inválido.");
}

export function checkNote(note: Note, expectedRev: number): void {
  check(isSaved(note, expectedRev), "Nota o revisión inválidas.");
  check(isTextUpTo(5000, note.text) && isAnchored(note), "Nota inválida.");
}

export function checkGlossaryEntry(entry: GlossaryEntry, expectedRev: number): void {
  check(isSaved(entry, expectedRev), "Entrada o revisión inválidas.");
  check(isTextUpTo(120, entry.term) && Array.isArray(entry.aliases), "Entrada del glosario inválida.");
}

export function check(isGood: boolean, message: string): void {
  if (!isGood) throw new TypeError(message);
}

/**
 * For validators that return their errors instead of throwing them; only the first error goes into
 * the message.
 */
function checkPart(part: Validation<unknown>, message: string): void {
  if (!part.ok) throw new TypeError(`${message}: ${part.errors[0]}`);
}

/**
 * Revision 0 passes, since a record has it until its first save; -1, 1.5 and NaN do not. The
 * number is not compared with the record's own `rev`, so a save that comes too late is not noticed
 * here.
 */
function isSaved({ id }: EntityMeta, expectedRev: number): boolean {
  return isId(id) && Number.isInteger(expectedRev) && expectedRev >= 0;
}

/**
 * A record without an anchor hands undefined to the id test, instead of breaking off with an error
 * that has no sentence for the author.
 */
function isAnchored({ anchor }: { readonly anchor?: TextAnchor }): boolean {
  return isId(anchor?.docId);
}

/**
 * JSON.stringify gives undefined for undefined, which has no length; as null it counts 4. The
 * length is in UTF-16 units, not bytes: "ñ" with its quotes counts 3.
 */
function jsonLengthOf(value: unknown): number {
  return JSON.stringify(value ?? null).length;
}
