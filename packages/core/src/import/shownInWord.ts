import { childOf, type XmlElement } from "./readXml";

/** The nearest elements of these names, whatever wraps them. */
export function nearestShown(place: XmlElement, names: readonly string[]): readonly XmlElement[] {
  return shownIn(place).flatMap((child) => (names.includes(child.name) ? child : nearestShown(child, names)));
}

/** What the reader of the page sees of an element. Changes that nobody has accepted yet count as made. */
export function shownIn(element: XmlElement): readonly XmlElement[] {
  if (element.name !== "AlternateContent") return element.children.filter((child) => !isLeftOut(child));
  // The same for older and for newer programs. Some write only a picture for the older ones.
  const older = childOf(element, "Fallback");
  const newer = childOf(element, "Choice");
  const shown = older && (!newer || hasWords(older) || !hasWords(newer)) ? older : newer;
  return shown ? shownIn(shown) : [];
}

function isLeftOut(element: XmlElement): boolean {
  switch (element.name) {
    case "del":
    case "moveFrom":
      return true;
    case "tr":
      return childOf(childOf(element, "trPr"), "del") !== undefined;
    case "tc": // merged with others, one of which has the words
      return childOf(childOf(element, "tcPr"), "vMerge") !== undefined && !hasWords(element);
    case "sdt":
      // The lines of the table of contents would pass for chapters.
      return element.children.some(
        (child) => child.name === "sdtPr" && has(child, ({ attributes }) => attributes.val === "Table of Contents"),
      );
    default:
      return element.name.endsWith("Pr"); // properties
  }
}

function hasWords(element: XmlElement): boolean {
  return has(element, ({ name, text }) => name === "t" && text.trim() !== "");
}

function has(element: XmlElement, test: (element: XmlElement) => boolean): boolean {
  return test(element) || element.children.some((child) => has(child, test));
}
