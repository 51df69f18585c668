import { cleanLine, cutTo } from "../text/cleanLine";
import { nodesIn, nodeText } from "./nodeText";
import type { SceneContent, SceneNode } from "./sceneContent";

/** The longest title that a scene takes from its text. */
export const MAX_TITLE = 120;

/** A paragraph of an imported text that looks like a chapter's title. */
export interface TitleCandidate {
  /** Among the blocks of the text. */
  readonly index: number;
  readonly text: string;
}

/** The author decides about each of them; nothing changes by itself. */
export function titleCandidates(content: SceneContent): readonly TitleCandidate[] {
  const blocks = nodesIn(content);
  return blocks.flatMap((block, index) => {
    const text = lineOf(block);
    return block.type === "paragraph" && looksLikeTitle(text, blocks[index + 1]) ? [{ index, text }] : [];
  });
}

/** The name that a scene takes from its first title and the subtitle below it. */
export function titleFromContent(content: SceneContent): string | null {
  const blocks = nodesIn(content);
  const index = blocks.findIndex((block) => block.type === "chapterTitle");
  const title = lineOf(blocks[index]);
  if (title === "") return null;
  const next = blocks[index + 1];
  const subtitle = next?.type === "subtitle" ? lineOf(next) : "";
  return cutTo(subtitle ? `${title} — ${subtitle}` : title, MAX_TITLE);
}

/** «Capítulo 3: La llegada», «Segunda parte», «Prólogo». */
export function isChapterLine(text: string): boolean {
  return CHAPTER_WORD.test(text);
}

/** «XII», «12.»: many chapters have no other title. */
export function isNumberLine(text: string): boolean {
  return /^(?:\d{1,3}|[IVXLC]{1,8})\.?$/.test(text);
}

/** «Portada», «Créditos», «Dedicatoria»: so the author calls pages before the chapters, on which a reader finds no such name. */
export function isFrontMatterName(text: string): boolean {
  return FRONT_MATTER.test(text.trim());
}

/** A short line of words without a full stop. One of nothing but signs parts scenes. */
export function isHeadline(text: string): boolean {
  return (
    text.length <= 50 && /[\p{L}\p{N}]/u.test(text) && !DIALOGUE_DASH.test(text) && !TERMINAL_PUNCTUATION.test(text)
  );
}

/** The text of a block as a title shows it. */
export function lineOf(block: SceneNode | undefined): string {
  return block ? cleanLine(nodeText(block)) : "";
}

function looksLikeTitle(text: string, next: SceneNode | undefined): boolean {
  if (text.length > 80 || DIALOGUE_DASH.test(text)) return false;
  if (isChapterLine(text) || isNumberLine(text)) return true;
  // Otherwise a short line without a full stop that stands above a long paragraph.
  return isHeadline(text) && next?.type === "paragraph" && nodeText(next).trim().length > 80;
}

const DIALOGUE_DASH = /^[—–-]/;
const TERMINAL_PUNCTUATION = /[.,;:!?…»"”)]$/;
const FRONT_MATTER =
  /^(?:(?:ante)?portada|portadilla|t[íi]tulo|cr[ée]ditos|copyright|p[áa]gina (?:de cr[ée]ditos|legal)|dedicatoria|ep[íi]grafe)$/i;
const CHAPTER_WORD =
  /^(?:(?:cap[íi]tulo|cap\.|parte|libro)\s+(?:\d{1,4}|[ivxlcdm]{1,8}|[a-záéíóúñ]{3,12})\b.{0,60}|(?:primera|segunda|tercera|cuarta|quinta|sexta|s[ée]ptima|[úu]ltima)\s+parte(?:\s*[.:—–-].{0,60})?|pr[óo]logo|ep[íi]logo|introducci[óo]n|agradecimientos|dedicatoria)\s*\.?\s*$/i;
