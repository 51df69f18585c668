/**
 * Word draws the dash or the number of a list item by itself and keeps it out of the text. Here it is written in front of each
 * item, for in a novel it is most often a dialogue or a chapter's number. Both arguments are parts of the Word file.
 */
export function withListMarkers(text: string, numbering: string): string {
  const lists = readLists(numbering);
  const counts = new Map<List, number[]>();
  const restarted = new Set<Restart>();

  function markerOf(properties: string): string {
    const style = settingOf(properties, "pStyle");
    const own = /<w:numPr>(.*?)<\/w:numPr>/s.exec(properties)?.[1];
    const byStyle = own === undefined ? lists.byStyle.get(style) : undefined;
    const numbered = lists.byId.get(settingOf(own ?? "", "numId"));
    const list = byStyle?.list ?? numbered?.list;
    const depth = byStyle?.depth ?? Number(settingOf(own ?? "", "ilvl"));
    const level = list?.[depth];
    if (!list || !level) return "";
    if (level.format === "bullet") return /^[-–—]$/.test(level.text) ? level.text : "•";

    const count = (counts.get(list) ?? []).slice(0, depth + 1); // the levels below begin anew
    const restart = numbered?.restarts.find((each) => each.depth === depth && !restarted.has(each));
    if (restart) restarted.add(restart);
    count[depth] = restart?.start ?? (count[depth] ?? level.start - 1) + 1;
    counts.set(list, count);
    return level.text.replace(/%(\d)/g, (_, place) => {
      const shown = Number(place) - 1;
      return numberAs(list[shown]?.format, count[shown] ?? list[shown]?.start ?? 1);
    });
  }

  return text.replace(/<w:pPrChange\b.*?<\/w:pPrChange>/gs, "").replace(/<w:pPr>.*?<\/w:pPr>/gs, (properties) => {
    const marker = markerOf(properties);
    return marker === "" ? properties : `${properties}<w:r><w:t xml:space="preserve">${marker} </w:t></w:r>`;
  });
}

interface Level {
  readonly format: string;
  /** With "%1" for the number of the outermost level. */
  readonly text: string;
  readonly start: number;
}

type List = readonly (Level | undefined)[];

/** Where a list begins anew. Afterwards all that share it go on counting together. */
interface Restart {
  readonly depth: number;
  readonly start: number;
}

function readLists(numbering: string) {
  const byStyle = new Map<string, { readonly list: List; readonly depth: number }>();
  const abstract = new Map<string, List>();
  for (const [, id = "", inside = ""] of elementsOf(numbering, "abstractNum", "abstractNumId")) {
    const list: Level[] = [];
    for (const [, depth = "", level = ""] of elementsOf(inside, "lvl", "ilvl")) {
      const start = Number(settingOf(level, "start") || 1);
      list[Number(depth)] = { format: settingOf(level, "numFmt"), text: settingOf(level, "lvlText"), start };
      const style = settingOf(level, "pStyle");
      if (style) byStyle.set(style, { list, depth: Number(depth) });
    }
    abstract.set(id, list);
  }
  const byId = new Map<string, { readonly list: List; readonly restarts: readonly Restart[] }>();
  for (const [, id = "", inside = ""] of elementsOf(numbering, "num", "numId")) {
    const restarts = [...elementsOf(inside, "lvlOverride", "ilvl")].flatMap(([, depth, override = ""]) => {
      const start = settingOf(override, "startOverride");
      return start ? { depth: Number(depth), start: Number(start) } : [];
    });
    byId.set(id, { list: abstract.get(settingOf(inside, "abstractNumId")) ?? [], restarts });
  }
  return { byStyle, byId };
}

function elementsOf(xml: string, name: string, idAttribute: string) {
  return xml.matchAll(new RegExp(`<w:${name} [^>]*?w:${idAttribute}="(\\d+)"[^>]*(?<!/)>(.*?)</w:${name}>`, "gs"));
}

function settingOf(xml: string, name: string): string {
  return new RegExp(`<w:${name} [^>]*?w:val="([^"]*)"`).exec(xml)?.[1] ?? "";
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
