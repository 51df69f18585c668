import { decodeWith, toBytes } from "./decodeText";
import type { Warnings } from "./importWarnings";
import { isPrivate, signInFont } from "./signInFont";

/** The fonts of an RTF file. Each has an alphabet of its own, in which the bytes of its letters are read. */
export class RtfFonts {
  private readonly names = new Map<number, string>();
  private readonly charsets = new Map<number, number>();
  private hasUnknownAlphabet = false;

  /** The code page is that of the whole file. */
  constructor(
    private readonly codePage: number,
    private readonly warnings: Warnings,
  ) {}

  /** With the sign that ends the name. */
  nameFont(font: number, name: string): void {
    this.names.set(font, (this.names.get(font) ?? "") + name.replace(/;.*/s, ""));
  }

  setCharset(font: number, charset: number): void {
    this.charsets.set(font, charset);
  }

  /** Bytes as characters. */
  decode(font: number, characters: string): string {
    const charset = this.charsets.get(font) ?? DEFAULT;
    if (charset === SYMBOLS) return Array.from(characters, (sign) => this.sign(font, sign.charCodeAt(0))).join("");
    if (!/[^\0-\x7f]/.test(characters)) return characters;
    const isOfWindows = charset === 0 && this.codePage >= 1250 && this.codePage <= 1258;
    const bytes = toBytes(characters);
    const text = this.decodeIn(isOfWindows ? 1252 : (CODE_PAGES.get(charset) ?? this.codePage), bytes);
    // LibreOffice writes the dash before an item of a list in the alphabet of the file, whatever its font has.
    return text.includes("\ufffd") ? this.decodeIn(this.codePage, bytes) : text;
  }

  sign(font: number, code: number): string {
    return this.signOf(this.names.get(font) ?? "", code);
  }

  /** What Word writes where a field asks for a sign by its number, as «SYMBOL 97 \\f "Symbol"», or for words in a certain order. */
  textOfField(instruction: string): string {
    if (/^\s*EQ\s/i.test(instruction)) {
      this.warnings.add("equations");
      return instruction.replace(/^[^(]*|(?:\\\w+(?: \d+)?|[(),;])+/g, " ").trim();
    }
    const [, code, font = ""] = /^\s*SYMBOL\s+(\w+)(?:.*?\\f\s*"([^"]*)")?/i.exec(instruction) ?? [];
    return code ? this.signOf(font, Number(code)) : "";
  }

  private decodeIn(codePage: number, bytes: Uint8Array): string {
    try {
      return decodeWith(LABELS.get(codePage) ?? `windows-${codePage}`, bytes);
    } catch {
      if (!this.hasUnknownAlphabet) this.warnings.add("encodingFallback");
      this.hasUnknownAlphabet = true;
      return decodeWith("windows-1252", bytes);
    }
  }

  private signOf(font: string, code: number): string {
    const sign = signInFont(font, code);
    if (sign === undefined && isPrivate(code)) this.warnings.add("symbols");
    if (sign !== undefined || isPrivate(code)) return sign ?? "";
    return code < 256 ? decodeWith("windows-1252", Uint8Array.of(code)) : String.fromCharCode(code);
  }
}

const DEFAULT = 1;
const SYMBOLS = 2;

/** By the numbers that Windows gives to the alphabets of fonts. */
const CODE_PAGES: ReadonlyMap<number, number> = new Map([
  [77, 10000],
  [128, 932],
  [129, 949],
  [134, 936],
  [136, 950],
  [161, 1253],
  [162, 1254],
  [163, 1258],
  [177, 1255],
  [178, 1256],
  [186, 1257],
  [204, 1251],
  [222, 874],
  [238, 1250],
  [254, 437],
  [255, 850],
  [256, 10000],
]);

const LABELS: ReadonlyMap<number, string> = new Map([
  [437, "ibm437"],
  [850, "ibm850"],
  [866, "ibm866"],
  [932, "shift_jis"],
  [936, "gbk"],
  [949, "euc-kr"],
  [950, "big5"],
  [10000, "macintosh"],
  [65001, "utf-8"],
]);
