import { withRaisedSigns } from "../text/raisedSigns";
import { decodeWith } from "./decodeText";
import type { ImportInline } from "./importBlock";
import { PAGE_END } from "./importInlines";
import type { ImportWarningCode } from "./importReport";
import type { Warnings } from "./importWarnings";
import type { WordFile } from "./readWordFile";
import { childOf, settingOf, type XmlElement } from "./readXml";
import { shownIn } from "./shownInWord";
import { isPrivate, signInFont } from "./signInFont";
import { isOn, stylesBelow } from "./wordStyles";

export interface WordRun extends ImportInline {
  readonly hidden?: true;
}

/** Reads what is written in a paragraph, without the boxes that hang on it. */
export function wordRuns(word: WordFile, warnings: Warnings): (paragraph: XmlElement) => readonly WordRun[] {
  return (paragraph) => {
    const isHidden = isOnIn(settingOf(childOf(paragraph, "pPr"), "pStyle"), "vanish");
    return inside(paragraph, isHidden ? { hidden: true } : {});
  };

  function inside(element: XmlElement | undefined, look: Look): readonly WordRun[] {
    return element ? shownIn(element).flatMap((child) => runsOf(child, look)) : [];
  }

  function runsOf(element: XmlElement, look: Look): readonly WordRun[] {
    const { name, attributes, text } = element;
    const write = (text: string) => ({ ...look, text });
    countLeftOut(element);
    switch (name) {
      case "t":
        return [write(text.replace(/\r\n?/g, "\n"))];
      case "tab":
      case "ptab":
        return [write("\t")];
      case "cr":
        return [write("\n")];
      case "br":
        return [write(/^(?:page|column)$/.test(attributes.type ?? "") ? PAGE_END : "\n")];
      case "noBreakHyphen":
        return [write("\u2011")];
      case "sym":
        return [write(signOf(attributes))];
      case "subDoc": // a chapter of a book that is kept in several files
        warnings.add("insertedFiles");
        return [];
      case "oMath":
        warnings.add("equations");
        return inside(element, look);
      case "rect": // maybe a line between scenes
        return attributes.hr?.startsWith("t") ? [write(`${PAGE_END}***${PAGE_END}`)] : inside(element, look);
      case "textpath": // letters drawn as a picture, as on a title page
        return [write(`${PAGE_END}${attributes.string ?? ""}${PAGE_END}`)];
      case "txbxContent":
        return [];
      case "r":
        return textRun(element, look);
      case "ruby":
        return [
          ...inside(childOf(element, "rubyBase"), look),
          write(" ("),
          ...inside(childOf(element, "rt"), look),
          write(")"),
        ];
      // Signs that an equation draws by itself.
      case "den":
        return [write("/"), ...inside(element, look)];
      case "d": {
        const properties = childOf(element, "dPr");
        const [before = "(", after = ")"] = ["begChr", "endChr"].map(
          (side) => childOf(properties, side)?.attributes.val,
        );
        return [write(before), ...inside(element, look), write(after)];
      }
      case "sup":
        return inside(element, look).map(raised);
      default:
        return inside(element, look);
    }
  }

  function textRun(run: XmlElement, { hidden }: Look): readonly WordRun[] {
    const properties = childOf(run, "rPr");
    const style = settingOf(properties, "rStyle");
    const isStrong = /^strong$/i.test(settingOf(word.styles.get(style), "name"));
    const runs = inside(run, {
      ...((isOn(properties, "b") ?? (isOnIn(style, "b") || isStrong)) && { bold: true }),
      ...((isOn(properties, "i") ?? isOnIn(style, "i")) && { italic: true }),
      ...(/^(?!none|false|0)./.test(settingOf(properties, "u")) && { underline: true }),
      ...((isOn(properties, "vanish") ?? (isOnIn(style, "vanish") || hidden)) && { hidden: true }),
    });
    const font = childOf(properties, "rFonts")?.attributes.ascii ?? "";
    const isRaised = settingOf(properties, "vertAlign") === "superscript";
    return runs.map((each) => {
      const text = each.text.replace(PRIVATE_SIGNS, (sign) => signInFont(font, sign.charCodeAt(0)) ?? sign);
      if (isOn(properties, "caps")) return { ...each, text: text.toLocaleUpperCase("es") };
      return { ...each, text: isRaised ? withRaisedSigns(text) : text };
    });
  }

  function isOnIn(style: string, name: string): boolean {
    for (const each of stylesBelow(word.styles, style)) {
      const isSet = isOn(childOf(each, "rPr"), name);
      if (isSet !== undefined) return isSet;
    }
    return false;
  }

  /** A sign that was chosen from those of a font. */
  function signOf({ font = "", char = "" }: XmlElement["attributes"]): string {
    const code = Number.parseInt(char, 16);
    const sign = signInFont(font, code);
    if (sign !== undefined) return sign;
    if (!isPrivate(code)) return code ? String.fromCodePoint(code) : "";
    if (hasLetters(font)) return decodeWith("windows-1252", Uint8Array.of(code & 0xff));
    warnings.add("symbols");
    return "";
  }

  /** Word may look for the letters of an ordinary font, too, where one of mere signs has its own. */
  function hasLetters(font: string): boolean {
    const charset = settingOf(word.fonts.get(font), "charset");
    return charset ? charset !== "02" : !SIGN_FONTS.test(font);
  }

  function countLeftOut({ name, attributes, children }: XmlElement): void {
    const isDrawn = SHAPES.test(name) && !attributes.hr && !children.some((child) => IN_SHAPES.test(child.name));
    if (isDrawn) warnings.add("images");
    const [place, code] = OUTSIDE.get(name) ?? [];
    const id = attributes.id ?? attributes.embed ?? attributes.link ?? attributes.dm;
    if (!place || !id) return;
    if (!word.ids[place].has(id)) warnings.add("missing");
    else if (code) warnings.add(code);
  }
}

const PRIVATE_SIGNS = /[\uf020-\uf0ff]/g;
/** In a file that doesn't describe its fonts. */
const SIGN_FONTS = /symbol|ding|bookshelf|ornament|bats$|sorts$|marlett|mt extra|outlook|specialty/i;

const SHAPES = /^(?:wsp|shape|line|polyline|curve|arc|rect|roundrect|oval)$/;
/** What is read, or counted, by itself. */
const IN_SHAPES = /^(?:txbx|textbox|textpath|imagedata)$/;

/** Where the file keeps what a text only refers to, and as what it is counted when it stays behind. */
const OUTSIDE: ReadonlyMap<string, readonly [keyof WordFile["ids"], ImportWarningCode?]> = new Map([
  ["footnoteReference", ["footnotes", "footnotes"]],
  ["endnoteReference", ["endnotes", "footnotes"]],
  ["commentReference", ["comments", "comments"]],
  ["blip", ["relations", "images"]],
  ["imagedata", ["relations", "images"]],
  ["chart", ["relations", "images"]],
  ["relIds", ["relations", "images"]], // a drawing of boxes and arrows
  ["hyperlink", ["relations"]], // its words come in
]);

type Look = Omit<WordRun, "text">;

function raised(run: WordRun): WordRun {
  return { ...run, text: withRaisedSigns(run.text) };
}
