import { withDefinition } from "../glossary/definition";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import { normalizeAliases } from "../glossary/mergeEntries";
import type { Bookmark, Note } from "../notes/note";
import { MAX_NOTE } from "../notes/notes";
import { type EntityMeta, isDeleted } from "../record/entityMeta";
import { isSame } from "../record/isSame";
import { mergeFields } from "../record/mergeValues";
import { fieldsOf } from "../record/storedValues";
import type { Stretch } from "../scene/joinChanges";
import { joinContents } from "../scene/mergeContents";
import { missingBlocks } from "../scene/missingBlocks";
import { nodeText } from "../scene/nodeText";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import type { AssetRecord, DocumentRecord } from "../store/records";
import { toFileText } from "../store/storedJson";
import { cutTo } from "../text/cleanLine";
import { compareRecency } from "./compareRecency";
import { MAX_NAME } from "./copyBeside";
import { joinParts } from "./joinParts";
import type { SyncRecordKind } from "./syncConflict";

/** Of these the text last agreed on is kept. Drawings are too large for that, and nobody could lay one over another. */
export const JOINED_KINDS: ReadonlySet<SyncRecordKind> = new Set([
  "manifest",
  "doc",
  "note",
  "bookmark",
  "glossary",
  "asset-meta",
]);

interface Texts {
  /** What both were made from. null when nobody knows it any more. */
  readonly base: string | null;
  readonly ours: string;
  readonly theirs: string;
}

/**
 * The text of one record with what two devices have made of it: in different places of a scene, or in one place of a note, a name
 * or a word of the glossary, where both stay. What was written wins over a deletion. null when that is for the author to settle.
 */
export function joinRecords(kind: SyncRecordKind, texts: Texts, now: Date): string | null {
  const [base, ours, theirs] = [texts.base === null ? null : read(texts.base), read(texts.ours), read(texts.theirs)];
  const isEither = isDeleted(ours) || isDeleted(theirs);
  const joined = isEither ? writtenOrDeleted(base, ours, theirs) : JOINS[kind]?.(base, ...laterFirst(ours, theirs));
  const settled = { rev: Math.max(ours.rev, theirs.rev) + 1, updatedAt: now.toISOString() };
  return joined ? toFileText({ ...joined, ...settled }) : null;
}

/** Of a record that one device has deleted: what the other has made of it, if that has written in it since. */
export function writtenOrDeleted<T extends EntityMeta>(base: T | null, ours: T, theirs: T): T {
  const [deleted, other] = isDeleted(ours) ? [ours, theirs] : [theirs, ours];
  const [before, after] = [fieldsOf(base ?? deleted), fieldsOf(other)];
  return WRITTEN.some((field) => !isSame(after[field], before[field])) ? other : deleted;
}

/** Not where a note stands, or whether it is done. */
const WRITTEN = ["text", "name", "title", "term", "aliases", "definition", "tags", "content", "data", "bundle"];

/** So both devices come to the same result, whichever is the one that joins. */
function laterFirst(ours: Stored, theirs: Stored): readonly [Stored, Stored] {
  return compareRecency(theirs, ours) > 0 ? [theirs, ours] : [ours, theirs];
}

type Join = (base: Stored | null, later: Stored, earlier: Stored) => Stored | null;

const JOINS: { readonly [Kind in SyncRecordKind]?: Join } = {
  doc(base, later, earlier) {
    const content = joinContents(base?.content ?? NO_TEXT, later.content, earlier.content, fullerOne);
    return content && { ...mergeFields(base ?? {}, later, earlier), content };
  },
  note(base, later, earlier) {
    const text = joinSentences(base?.text, later.text, earlier.text);
    return text.length > MAX_NOTE ? null : { ...mergeFields(base ?? {}, later, earlier), text };
  },
  bookmark: joinNamed,
  "asset-meta": joinNamed,
  glossary: joinEntries,
};

/** What else a word is called becomes a form of it, and of two meanings one stands below the other. */
export function joinEntries<T extends GlossaryEntry>(base: T | null, later: T, earlier: T): T {
  const merged = mergeFields(base ?? {}, later, earlier);
  const terms = [later.term, earlier.term].filter((term) => term !== base?.term);
  const aliases = normalizeAliases(merged.term, [...merged.aliases, ...terms]);
  const [old, mine, other] = [base?.definition ?? NO_TEXT, later.definition ?? NO_TEXT, earlier.definition ?? NO_TEXT];
  return { ...merged, ...withDefinition({ ...merged, aliases }, joinContents(old, mine, other, oneBelowTheOther)) };
}

/** Where one of them has all that the other says, and nothing that the other took out, there is nothing to ask. */
function fullerOne({ base, ours, theirs }: Stretch<SceneNode>): readonly SceneNode[] | null {
  const isFuller = (text: readonly SceneNode[], other: readonly SceneNode[]) =>
    missingBlocks(docOf(text), docOf(other)).length === 0 &&
    !missingBlocks(docOf(other), docOf(text)).some((block) => base.some((old) => isSame(old, block)));
  if (isFuller(ours, theirs)) return ours;
  return isFuller(theirs, ours) ? theirs : null;
}

function joinNamed(base: Stored | null, later: Stored, earlier: Stored): Stored {
  const name = joinSentences(base?.name, later.name, earlier.name);
  return { ...mergeFields(base ?? {}, later, earlier), name: cutTo(name, MAX_NAME) };
}

/** Neither a note nor a name has a second line, so what both wrote stands there sentence by sentence. */
export function joinSentences(base: string | undefined, later: string, earlier: string): string {
  if (later === base || later === earlier) return earlier;
  if (earlier === base) return later;
  const [old = [], ours = [], theirs = []] = [base, later, earlier].map((text) => text?.split(BETWEEN_SENTENCES));
  const append = (text: string, next: string) => text + (/[.!?…]$/.test(text) ? " " : " / ") + next;
  return joinParts({ base: old, ours, theirs }).reduce((text, next) => (text ? append(text, next) : next), "");
}

const BETWEEN_SENTENCES = / \/ |(?<=[.!?…]) /;

/** What the other has only written on stands there once, and whole. */
function oneBelowTheOther({ base, ours, theirs }: Stretch<SceneNode>): readonly SceneNode[] {
  const added = missingBlocks(docOf(ours), docOf(theirs)).filter(
    (block) => ![...base, ...ours].some((old) => isSame(old, block)),
  );
  const isLonger = (text: string) => (block: SceneNode) => text !== "" && nodeText(block).startsWith(text);
  return [...new Set([...ours.map((block) => added.find(isLonger(nodeText(block))) ?? block), ...added])];
}

const docOf = (content: readonly SceneNode[]): SceneContent => ({ type: "doc", content });
const NO_TEXT = docOf([]);

/** Each kind has its own fields. */
type Stored = DocumentRecord & Note & Bookmark & AssetRecord & GlossaryEntry;

function read(text: string): Stored {
  return JSON.parse(text);
}
