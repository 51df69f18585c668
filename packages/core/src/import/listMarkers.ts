import { withWholeLetters } from "../text/wholeLetters";
import type { WordFile } from "./readWordFile";
import { childOf, settingOf, type XmlElement } from "./readXml";
import { stylesBelow } from "./wordStyles";

/**
 * Word draws the dash or the number of a list item by itself and keeps it out of the text, though in a novel it is most often a
 * dialogue or a chapter's number. Ask for each paragraph once, in the order of the text.
 */
export function listMarkers({ numbering, styles }: Pick<WordFile, "numbering" | "styles">) {
  const lists = readLists(numbering);
  const counts = new Map<List, number[]>();
  const restarted = new Set<Restart>();

  /** By the properties of the paragraph, or those of its style. */
  function placeOf(properties: XmlElement | undefined) {
    const inherited = [...stylesBelow(styles, settingOf(properties, "pStyle"))];
    const numberings = [properties, ...inherited.map((style) => childOf(style, "pPr"))].map((each) =>
      childOf(each, "numPr"),
    );
    const first = (name: string) => numberings.map((each) => settingOf(each, name)).find((value) => value !== "");
    const { list, restarts } = lists.get(first("numId") ?? "") ?? NO_LIST;
    // A style may belong to a level without saying which.
    const ofStyle = list.findIndex((level) => inherited.some(({ attributes }) => attributes.styleId === level?.style));
    return { list, restarts, depth: Number(first("ilvl") ?? Math.max(ofStyle, 0)) };
  }

  return function markerOf(properties: XmlElement | undefined): string {
    const { list, restarts, depth } = placeOf(properties);
    const level = list[depth];
    if (!level) return "";
    if (level.format === "bullet") {
      const sign = withWholeLetters(level.text);
      return /^[-–—]$/.test(sign) ? sign : "•";
    }

    const count = (counts.get(list) ?? []).slice(0, depth + 1); // the levels below begin anew
    const restart = restarts.find((each) => each.depth === depth && !restarted.has(each));
    if (restart) restarted.add(restart);
    count[depth] = restart?.start ?? (count[depth] ?? level.start - 1) + 1;
    counts.set(list, count);
    return level.text.replace(/%(\d)/g, (_, place) => {
      const shown = Number(place) - 1;
      return numberAs(list[shown]?.format, count[shown] ?? list[shown]?.start ?? 1);
    });
  };
}

interface Level {
  readonly format: string;
  /** With "%1" for the number of the outermost level. */
  readonly text: string;
  readonly start: number;
  /** The paragraph style that belongs to it. */
  readonly style: string;
}

type List = readonly (Level | undefined)[];

/** Where a list begins anew. Afterwards all that share it go on counting together. */
interface Restart {
  readonly depth: number;
  readonly start: number;
}

const NO_LIST: { readonly list: List; readonly restarts: readonly Restart[] } = { list: [], restarts: [] };

/** By the ids that paragraphs name. */
function readLists(numbering: XmlElement | undefined): ReadonlyMap<string, typeof NO_LIST> {
  const kinds = childrenOf(numbering, "abstractNum");
  const lists = new Map(kinds.map((kind) => [kind.attributes.abstractNumId, readLevels(kind, kinds)]));
  return new Map(
    childrenOf(numbering, "num").map((each) => {
      const list = lists.get(settingOf(each, "abstractNumId")) ?? [];
      const restarts = childrenOf(each, "lvlOverride").flatMap((override): Restart | readonly Restart[] => {
        const start = settingOf(override, "startOverride");
        return start ? { depth: Number(override.attributes.ilvl), start: Number(start) } : [];
      });
      return [each.attributes.numId ?? "", { list, restarts }];
    }),
  );
}

/** They may stand in another list, which a style has made its own. */
function readLevels(kind: XmlElement, kinds: readonly XmlElement[]): List {
  const link = settingOf(kind, "numStyleLink");
  const source = (link && kinds.find((each) => settingOf(each, "styleLink") === link)) || kind;
  const list: Level[] = [];
  for (const level of childrenOf(source, "lvl")) {
    list[Number(level.attributes.ilvl)] = {
      format: settingOf(level, "numFmt"),
      text: settingOf(level, "lvlText"),
      start: Number(settingOf(level, "start") || 1),
      style: settingOf(level, "pStyle"),
    };
  }
  return list;
}

function childrenOf(element: XmlElement | undefined, name: string): readonly XmlElement[] {
  return element?.children.filter((child) => child.name === name) ?? [];
}

function numberAs(format: string | undefined, value: number): string {
  const letters = () => String.fromCharCode(97 + ((value - 1) % 26)).repeat(Math.ceil(value / 26));
  switch (format) {
    case "none":
      return "";
    case "lowerLetter":
      return letters();
    case "upperLetter":
      return letters().toUpperCase();
    case "lowerRoman":
      return roman(value).toLowerCase();
    case "upperRoman":
      return roman(value);
    default:
      return String(value);
  }
}

function roman(value: number): string {
  let left = value;
  return ROMAN.map(([sign, worth]) => {
    const times = Math.floor(left / worth);
    left -= times * worth;
    return sign.repeat(times);
  }).join("");
}

const ROMAN: readonly (readonly [string, number])[] = [
  ["M", 1000],
  ["CM", 900],
  ["D", 500],
  ["CD", 400],
  ["C", 100],
  ["XC", 90],
  ["L", 50],
  ["XL", 40],
  ["X", 10],
  ["IX", 9],
  ["V", 5],
  ["IV", 4],
  ["I", 1],
];
