import { withRaisedSigns } from "../text/raisedSigns";
import { toCharacters } from "./decodeText";
import type { ImportInline, ParsedManuscript } from "./importBlock";
import { ImportError } from "./importError";
import { PAGE_END } from "./importInlines";
import type { ImportOptions, ImportWarningCode } from "./importReport";
import { Warnings } from "./importWarnings";
import { manuscriptFrom } from "./manuscriptFrom";
import { RtfFonts } from "./rtfFonts";
import { RtfText } from "./rtfText";
import { isPrivate } from "./signInFont";

/** Keeps text, paragraphs, bold, italics and underlining. */
export function parseRtf(bytes: Uint8Array, options: ImportOptions = {}): ParsedManuscript {
  const source = toCharacters(bytes);
  if (!/^\s*\{\\rtf/.test(source)) throw new ImportError("corrupt", "El archivo no es un RTF válido.");

  const warnings = new Warnings();
  const fonts = new RtfFonts(codePageOf(source.slice(0, 2000)), warnings);
  const text = new RtfText(options, warnings);
  let group = OUTERMOST;
  const groups: Group[] = [];
  /** Bytes as characters. They are decoded together, because in some alphabets a letter takes two. */
  let pending = "";
  /** Characters that only stand in for one that old programs cannot show. */
  let toSkip = 0;
  let defaultFont = 0;
  /** What Word is to write by itself in this place, or the name of what follows about a shape. */
  let instruction = "";
  /** How many groups stand around a shape in which neither words nor a picture were met yet. */
  let emptyShape = 0;
  /** What Word showed there last is known already. */
  let isFollowed = false;

  function write(letters: string): void {
    const { place, isDeleted, isHidden, isRaised, isCapital, marks } = group;
    if (place === "fontNames") fonts.nameFont(group.font, letters);
    if (place === "instruction") instruction += letters;
    if (letters === "" || place !== "text" || isDeleted) return;
    if (isHidden) text.hide(letters);
    else {
      const shown = isCapital ? letters.toLocaleUpperCase("es") : letters;
      text.write({ ...marks, text: isRaised ? withRaisedSigns(shown) : shown });
    }
  }

  function writePending(): void {
    if (pending !== "") write(group.place === "text" ? fonts.decode(group.font, pending) : pending);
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
    if (group.place !== "text" || group.isDeleted) return; // where an end is deleted, two paragraphs are one
    if (group.isLargeLetter && text.hasText()) return; // the rest of its word begins the next paragraph
    text.endParagraph(group.edges === "b");
  }

  /** May be hidden while its words are not. */
  function endCell(): void {
    if (group.place === "text") text.write({ ...group.marks, text: " " });
  }

  const set = (changes: Partial<Group>) => {
    group = { ...group, ...changes };
  };
  const setDeleted = (value?: number) => set({ isDeleted: value !== 0 });
  const setMark = (mark: keyof Group["marks"]) => (value?: number) => {
    const { [mark]: _, ...others } = group.marks;
    set({ marks: value === 0 ? others : { ...others, [mark]: true } });
  };
  const setEdges = (change: (edges: string) => string) => () => set({ edges: change(group.edges) });
  const skip = () => set({ place: "nowhere" });
  /** Also behind «\\*», which is for programs that don't know the word. */
  const enter = (place: Group["place"]) => set({ place: groups.at(-1)?.place === "text" ? place : "nowhere" });
  const leaveOut = (code: ImportWarningCode) => () => {
    if (groups.at(-1)?.place === "text") warnings.add(code);
    emptyShape = 0;
    skip();
  };
  const openBox = () => {
    emptyShape = 0;
    if (group.place === "text") text.openBox(groups.length);
  };
  const startInstruction = () => {
    enter("instruction");
    instruction = "";
  };
  const underline = setMark("underline");
  const startMarker = () => set({ isMarker: true });
  const startLargeLetter = () => set({ isLargeLetter: true });
  const actions = new Map<string, (value?: number) => void>(
    Object.entries({
      par: endParagraph,
      sect: endParagraph,
      row: endParagraph,
      page: () => write(PAGE_END),
      column: () => write(PAGE_END),
      line: () => write("\n"),
      lbr: () => write("\n"),
      cell: endCell,
      nestcell: endCell,
      u(code = 0) {
        const sign = code & 0xffff; // which takes negative codes too
        if (group.isMarker && isPrivate(sign)) write("•");
        else if (group.place !== "nowhere") write(fonts.sign(group.font, sign));
        toSkip = group.fallbackLength;
      },
      uc: (length = 1) => set({ fallbackLength: Math.max(0, length) }),
      b: setMark("bold"),
      i: setMark("italic"),
      ul: underline,
      uld: underline,
      uldb: underline,
      ulw: underline,
      ulnone: () => underline(0),
      super: (value?: number) => set({ isRaised: value !== 0 }),
      nosupersub: () => set({ isRaised: false }),
      caps: (value?: number) => set({ isCapital: value !== 0 }),
      v: (value?: number) => set({ isHidden: value !== 0 }),
      deleted: setDeleted,
      mvf: setDeleted, // what was moved away stands in its new place, too
      plain: () => set({ ...PLAIN, font: defaultFont }),
      pard: () => set({ edges: "", isLargeLetter: false }),
      brdrt: setEdges((edges) => `${edges}t`),
      brdrl: setEdges((edges) => `${edges}l`),
      brdrb: setEdges((edges) => `${edges}b`),
      brdrr: setEdges((edges) => `${edges}r`),
      brdrnone: setEdges((edges) => edges.slice(0, -1)),
      outlinelevel: setEdges(() => "title"), // below it a line is only an ornament
      dropcapli: startLargeLetter,
      dropcapt: startLargeLetter,
      fonttbl: () => enter("fontNames"),
      f: (font = 0) => set({ font }),
      fcharset: (charset = 0) => fonts.setCharset(group.font, charset),
      deff(font = 0) {
        defaultFont = font;
        set({ font });
      },
      shpinst() {
        enter("text");
        if (group.place === "text") emptyShape = groups.length;
      },
      do: () => enter("text"), // a drawing of older versions
      shptxt: openBox,
      dptxbxtext: openBox,
      sn: startInstruction,
      /** Letters that were drawn, a picture, or how a shape looks. */
      sv() {
        const isPicture = /^(?:pib|fillBlip)$/.test(instruction);
        if (instruction === "gtextUNICODE") openBox();
        else if (!isPicture) skip();
      },
      fldinst: startInstruction,
      fldrslt() {
        // AbiWord writes «\\*» before it, too.
        set({ place: isFollowed ? "nowhere" : (groups.at(-1)?.place ?? "text") });
        isFollowed = false;
      },
      listtext: startMarker,
      pntext: startMarker,
      shppict: () => enter("text"), // followed by the same picture for older programs
      pict: leaveOut("images"),
      object: leaveOut("images"),
      annotation: leaveOut("comments"),
      footnote: leaveOut("footnotes"),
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
    text.closeBox(groups.length);
    if (emptyShape > 0 && groups.length === emptyShape) leaveOut("images")();
    const { place } = group;
    group = groups.pop() ?? group;
    toSkip = 0;
    if (place !== "instruction" || group.place !== "text") return;
    const shown = fonts.textOfField(instruction);
    isFollowed = shown !== "";
    write(shown);
  }

  const token = new RegExp(TOKEN);
  /** Behind it WordPad writes a zero, and other programs leave remains that are no text. */
  const end = source.search(/\}[^\\{}]*$/);
  for (let found = token.exec(source); found; found = token.exec(source)) {
    const [all, word, value, byte, sign, plain] = found;
    if (/^[\r\n]/.test(all)) continue; // where the file's own lines end means nothing, not even between two bytes of a letter
    if (plain !== undefined) addBytes(plain);
    else if (byte !== undefined) addBytes(String.fromCharCode(Number.parseInt(byte, 16) || 0));
    else if (sign !== undefined && /[\\{}]/.test(sign)) addBytes(sign);
    else {
      writePending();
      if (all.startsWith("{")) {
        enterGroup();
        if (all.endsWith("*")) skip();
      } else if (all === "}") leaveGroup();
      else if (word === "bin") token.lastIndex += Math.max(0, Number(value ?? 0));
      else if (word !== undefined) actions.get(word)?.(value === undefined ? undefined : Number(value));
      else if (sign === "\r" || sign === "\n") endParagraph();
      else write(SIGNS.get(sign ?? "") ?? "");
    }
    if (found.index === end && groups.length === 0) break;
  }
  writePending();
  return manuscriptFrom("rtf", text.end(), options, warnings);
}

/** Of a file that names no fonts. */
function codePageOf(head: string): number {
  const [, name = ""] = /\\(mac|pca?)\b/.exec(head) ?? [];
  return Number(/\\ansicpg(\d+)/.exec(head)?.[1] ?? { mac: 10_000, pc: 437, pca: 850 }[name] ?? 1252);
}

interface Group {
  readonly place: "text" | "fontNames" | "instruction" | "nowhere";
  readonly marks: Omit<ImportInline, "text">;
  readonly font: number;
  /** How many characters stand in for each "\u". */
  readonly fallbackLength: number;
  /** A deletion that the author has not confirmed yet. */
  readonly isDeleted: boolean;
  readonly isHidden: boolean;
  readonly isRaised: boolean;
  readonly isCapital: boolean;
  /** What begins an item of a list. Its sign may be of a font that the file doesn't name. */
  readonly isMarker: boolean;
  /** The sides of the paragraph on which a line is drawn, by their first letters in English. */
  readonly edges: string;
  /** That of a chapter stands in a paragraph of its own. */
  readonly isLargeLetter: boolean;
}

const PLAIN = { marks: {}, isDeleted: false, isHidden: false, isRaised: false, isCapital: false };

const OUTERMOST: Group = {
  ...PLAIN,
  place: "text",
  font: 0,
  fallbackLength: 1,
  isMarker: false,
  edges: "",
  isLargeLetter: false,
};

/** No program writes more than some dozens. */
const MAX_DEPTH = 1000;

/**
 * A control word with its number, a byte, a sign, plain characters; or a brace, or line ends. Only as the first sign of a group «\\*» lets
 * programs leave it out: OpenOffice.org also writes it before the style of some words.
 */
const TOKEN = /\\(?:([a-z]+)(-?\d+)? ?|'(..)|([^a-z]))|([^\\{}\r\n]+)|\{(?:[\r\n]*\\\*)?|\}|[\r\n]+/gis;

const SKIPPED_DESTINATIONS = words(
  `colortbl stylesheet info header headerl headerr headerf footer footerl footerr footerf listtable listoverridetable
  rsidtbl generator themedata datastore latentstyles xmlnstbl colorschememapping pnseclvl revtbl template private
  shprslt nonshppict xe tc tcn abiframeprops`,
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
