import { SaxesParser } from "saxes";
import { withoutForbidden } from "../export/xmlText";

/** Only a file that was made to burst has more. */
const MAX_DEPTH = 1000;

/** Some programs write «Tom & Jerry» as it is. To XML a name begins there, and goes on over all that follows. */
const BARE_SIGN = /&(?!#?\w+;)|<(?![a-z_:/!?])|<!\[CDATA\[.*?(?:\]\]>|$)/gis;
const BARE_SIGNS: ReadonlyMap<string, string> = new Map([
  ["&", "&amp;"],
  ["<", "&lt;"],
]);

/** Names come without their prefixes, which each program chooses for itself. */
export interface XmlElement {
  readonly name: string;
  readonly attributes: Readonly<Record<string, string>>;
  readonly children: readonly XmlElement[];
  /** What stands in the element itself. */
  readonly text: string;
}

/** Fails when the text is no XML, or when a damage in it could hide what follows. */
export function readXml(xml: string): XmlElement {
  const root = { name: "", attributes: {}, children: [] as XmlElement[], text: "" };
  const open = [root];
  const parser = new SaxesParser();
  const addText = (text: string) => {
    const element = open.at(-1);
    if (element) element.text += withoutForbidden(text);
  };
  parser.on("error", (error) => {
    if (/unmatched|unclosed|unexpected/.test(error.message)) throw error;
  });
  parser.on("opentag", ({ name, attributes }) => {
    const element = { name: localName(name), attributes: withLocalNames(attributes), children: [], text: "" };
    open.at(-1)?.children.push(element);
    if (open.push(element) > MAX_DEPTH) throw new Error("Too many elements lie in each other.");
  });
  parser.on("closetag", () => open.pop());
  parser.on("text", addText);
  parser.on("cdata", addText);
  parser.write(xml.replace(BARE_SIGN, (found) => BARE_SIGNS.get(found) ?? found)).close();
  return root.children[0] ?? root;
}

export function childOf(element: XmlElement | undefined, name: string): XmlElement | undefined {
  return element?.children.find((child) => child.name === name);
}

/** What a child of this name sets; empty when there is none. */
export function settingOf(element: XmlElement | undefined, name: string): string {
  return childOf(element, name)?.attributes.val ?? "";
}

function withLocalNames(attributes: Readonly<Record<string, string>>): Readonly<Record<string, string>> {
  return Object.fromEntries(Object.entries(attributes).map(([name, value]) => [localName(name), value]));
}

function localName(name: string): string {
  return name.slice(name.indexOf(":") + 1);
}
