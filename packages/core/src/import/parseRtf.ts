import { withRaisedSigns } from "../text/raisedSigns";
import { classifyParagraph } from "./classifyParagraph";
import { decodeWith } from "./decodeText";
import type { ImportBlock, ImportInline, ParsedManuscript } from "./importBlock";
import { ImportError } from "./importError";
import { mergeInlines } from "./importInlines";
import type { ImportOptions } from "./importReport";
import { Warnings } from "./importWarnings";
import { manuscriptFrom } from "./manuscriptFrom";

/** Keeps text, paragraphs, bold, italics and underlining. */
export function parseRtf(bytes: Uint8Array, options: ImportOptions = {}): ParsedManuscript {
  const source = toCharacters(bytes);
  if (!/^\s*\{\\rtf/.test(source)) throw new ImportError("corrupt", "El archivo no es un RTF válido.");
  const head = source.slice(0, 2000);
  const codePage = Number(/\\ansicpg(\d+)/.exec(head)?.[1] ?? (/\\mac\b/.test(head) ? MACINTOSH : 1252));

  const warnings = new Warnings();
  const blocks: ImportBlock[] = [];
  let runs: ImportInline[] = [];
  let group = OUTERMOST;
  const groups: Group[] = [];
  /** Bytes as characters. They are decoded together, because in some code pages a letter takes two. */
  let pending = "";
  /** Characters that only stand in for one that old programs cannot show. */
  let toSkip = 0;
  /** A line was drawn since the last paragraph. */
  let isBelowLine = false;

  function write(text: string): void {
    const { isSkipped, isDeleted, isRaised, marks } = group;
    if (text === "" || isSkipped || isDeleted) return;
    runs.push({ ...marks, text: isRaised ? withRaisedSigns(text) : text });
  }

  function writePending(): void {
    if (pending !== "") write(decodeBytes(pending, codePage));
    pending = "";
  }

  function addBytes(characters: string): void {
    if (toSkip === 0) pending += characters;
    else {
      pending += characters.slice(toSkip);
      toSkip = Math.max(0, toSkip - characters.length);
    }
  }

  function endParagraph(): void {
    if (group.isSkipped || group.isDeleted) return; // where an end is deleted, two paragraphs are one
    const block = classifyParagraph(mergeInlines(runs), options, warnings);
    const hasLineBelow = group.edges === "b";
    // Whoever types three asterisks and Enter gets such a line. Paragraphs that were parted later share it.
    const sceneBreak = block && isBelowLine && !hasLineBelow && classifyParagraph([{ text: "***" }], options, warnings);
    if (sceneBreak) blocks.push(sceneBreak);
    blocks.push(block ?? { type: "blankLine" });
    isBelowLine = hasLineBelow || (isBelowLine && !block);
    runs = [];
  }

  const setMark = (mark: keyof Group["marks"]) => (value?: number) => {
    const { [mark]: _, ...others } = group.marks;
    group = { ...group, marks: value === 0 ? others : { ...others, [mark]: true } };
  };
  const skip = () => {
    group = { ...group, isSkipped: true };
  };
  const setEdges = (change: (edges: string) => string) => () => {
    group = { ...group, edges: change(group.edges) };
  };
  const underline = setMark("underline");
  const raise = (value?: number) => {
    group = { ...group, isRaised: value !== 0 };
  };
  const actions = new Map<string, (value?: number) => void>(
    Object.entries({
      par: endParagraph,
      sect: endParagraph,
      row: endParagraph,
      line: () => write("\n"),
      cell: () => write(" "),
      u(code = 0) {
        write(String.fromCharCode(code)); // which takes negative codes too
        toSkip = group.fallbackLength;
      },
      uc(length = 1) {
        group = { ...group, fallbackLength: Math.max(0, length) };
      },
      b: setMark("bold"),
      i: setMark("italic"),
      ul: underline,
      uld: underline,
      uldb: underline,
      ulw: underline,
      ulnone: () => underline(0),
      super: raise,
      nosupersub: () => raise(0),
      deleted(value?: number) {
        group = { ...group, isDeleted: value !== 0 };
      },
      plain() {
        group = { ...group, marks: {}, isDeleted: false, isRaised: false };
      },
      pard: setEdges(() => ""),
      brdrt: setEdges((edges) => `${edges}t`),
      brdrl: setEdges((edges) => `${edges}l`),
      brdrb: setEdges((edges) => `${edges}b`),
      brdrr: setEdges((edges) => `${edges}r`),
      brdrnone: setEdges((edges) => edges.slice(0, -1)),
      outlinelevel: setEdges(() => "title"), // below it a line is only an ornament
      pict() {
        warnings.add("images");
        skip();
      },
      object() {
        warnings.add("images");
        skip();
      },
      annotation() {
        warnings.add("comments");
        skip();
      },
      footnote() {
        warnings.add("footnotes");
        skip();
      },
    }),
  );
  for (const word of SKIPPED_DESTINATIONS) actions.set(word, skip);
  for (const [word, sign] of SYMBOLS) actions.set(word, () => write(sign));

  /** A character without its stand-in must not swallow the next word, so none is waited for beyond its group. */
  function enterGroup(): void {
    groups.push(group);
    toSkip = 0;
    if (groups.length > MAX_DEPTH) throw new ImportError("corrupt", "El archivo no es un RTF válido.");
  }

  function leaveGroup(): void {
    group = groups.pop() ?? group;
    toSkip = 0;
  }

  const token = new RegExp(TOKEN);
  for (let found = token.exec(source); found; found = token.exec(source)) {
    const [all, word, value, byte, sign, plain] = found;
    if (/^[\r\n]/.test(all)) continue; // where the file's own lines end means nothing, not even between two bytes of a letter
    if (plain !== undefined) addBytes(plain);
    else if (byte !== undefined) addBytes(String.fromCharCode(Number.parseInt(byte, 16) || 0));
    else if (sign !== undefined && /[\\{}]/.test(sign)) addBytes(sign);
    else {
      writePending();
      if (all === "{") enterGroup();
      else if (all === "}") leaveGroup();
      else if (word === "bin") token.lastIndex += Math.max(0, Number(value ?? 0));
      else if (word !== undefined) actions.get(word)?.(value === undefined ? undefined : Number(value));
      else if (sign === "\r" || sign === "\n") endParagraph();
      else if (sign === "*") skip();
      else write(SIGNS.get(sign ?? "") ?? "");
    }
  }
  writePending();
  group = OUTERMOST;
  endParagraph();
  return manuscriptFrom("rtf", blocks, options, warnings);
}

/** Text in one of the code pages that the format names by number. */
export function decodeBytes(characters: string, codePage: number): string {
  if (!/[^\0-\x7f]/.test(characters)) return characters;
  const bytes = Uint8Array.from(characters, (character) => character.charCodeAt(0));
  if (codePage === 65001) return decodeWith("utf-8", bytes);
  if (codePage === MACINTOSH) return decodeWith("macintosh", bytes);
  try {
    return decodeWith(`windows-${codePage}`, bytes);
  } catch {
    return decodeWith("windows-1252", bytes);
  }
}

/** Of the first Macintosh, whose programs wrote it for twenty years. */
const MACINTOSH = 10_000;

interface Group {
  readonly marks: Omit<ImportInline, "text">;
  /** How many characters stand in for each "\u". */
  readonly fallbackLength: number;
  readonly isSkipped: boolean;
  /** A deletion that the author has not confirmed yet. */
  readonly isDeleted: boolean;
  readonly isRaised: boolean;
  /** The sides of the paragraph on which a line is drawn, by their first letters in English. */
  readonly edges: string;
}

const OUTERMOST: Group = {
  marks: {},
  fallbackLength: 1,
  isSkipped: false,
  isDeleted: false,
  isRaised: false,
  edges: "",
};

/** No program writes more than some dozens. */
const MAX_DEPTH = 1000;

/** A control word with its number, a byte, a sign, plain characters; or a brace, or line ends. */
const TOKEN = /\\(?:([a-z]+)(-?\d+)? ?|'(..)|([^a-z]))|([^\\{}\r\n]+)|[{}]|[\r\n]+/gis;

const SKIPPED_DESTINATIONS = words(
  `fonttbl colortbl stylesheet info header headerl headerr headerf footer footerl footerr footerf listtable listoverridetable
  rsidtbl generator themedata datastore latentstyles xmlnstbl colorschememapping fldinst pnseclvl revtbl template private`,
);

function words(text: string): readonly string[] {
  return text.split(/\s+/);
}

const SYMBOLS: ReadonlyMap<string, string> = new Map([
  ["emdash", "—"],
  ["endash", "–"],
  ["lquote", "‘"],
  ["rquote", "’"],
  ["ldblquote", "“"],
  ["rdblquote", "”"],
  ["bullet", "•"],
  ["emspace", " "],
  ["enspace", " "],
  ["qmspace", " "],
  ["tab", " "],
]);

const SIGNS: ReadonlyMap<string, string> = new Map([
  ["~", "\u00a0"],
  ["_", "-"],
]);

/** Each byte as the character of the same number. */
function toCharacters(bytes: Uint8Array): string {
  const pieces: string[] = [];
  for (let i = 0; i < bytes.length; i += 8192) pieces.push(String.fromCharCode(...bytes.subarray(i, i + 8192)));
  return pieces.join("");
}
