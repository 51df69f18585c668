import { strFromU8, unzipSync } from "fflate";
import { READING_COPY } from "../export/readingCopy";
import { decodeText } from "./decodeText";
import { ImportError } from "./importError";
import { Warnings } from "./importWarnings";
import { childOf, readXml, type XmlElement } from "./readXml";

export interface WordFile {
  readonly body: XmlElement;
  /** By their ids. */
  readonly styles: ReadonlyMap<string, XmlElement>;
  readonly numbering: XmlElement | undefined;
  /** By their names. */
  readonly fonts: ReadonlyMap<string, XmlElement>;
  /** Of all that the text refers to and the file holds: notes, comments, and by relations pictures and links. */
  readonly ids: Readonly<Record<"footnotes" | "endnotes" | "comments" | "relations", ReadonlySet<string>>>;
  /** Whether it went out from here and comes back, maybe from an editor: Word keeps what stands in its properties. */
  readonly isReturnedCopy: boolean;
}

/** Several times the largest saga. Word's text takes some twenty times this room once it is read. */
const MAX_UNPACKED_BYTES = 64 * 1024 * 1024;

/** Without its pictures. Fails when it is damaged or no Word file. One that was made to burst is refused unopened. */
export function readWordFile(bytes: Uint8Array): WordFile {
  let unpacked = 0;
  const paths = new Set<string>();
  unzipSync(bytes, {
    filter({ name, originalSize }) {
      if (!/\.(?:xml|rels)$/i.test(name)) return false;
      unpacked += originalSize;
      if (unpacked > MAX_UNPACKED_BYTES) {
        throw new ImportError("too-large", "El archivo ocupa demasiado al descomprimirlo.");
      }
      paths.add(name);
      return false;
    },
  });
  /** Each by itself, for one that isn't needed may be damaged. */
  const unpack = (path: string) =>
    paths.has(path) ? unzipSync(bytes, { filter: ({ name }) => name === path })[path] : undefined;
  const partAt = (path: string) => {
    const part = unpack(path);
    return part && readXml(decodeText(part, new Warnings())); // some programs write it in UTF-16
  };

  /** What a part refers to, by paths that begin at its own folder. */
  function relationsOf(path: string) {
    const folder = path.slice(0, path.lastIndexOf("/") + 1);
    const relations = partAt(`${folder}_rels/${path.slice(folder.length)}.rels`)?.children ?? [];
    return relations.map(({ attributes: { Id: id = "", Type: type = "", Target: target = "" } }) => ({
      id,
      type: type.slice(type.lastIndexOf("/") + 1),
      path: target.startsWith("/") ? target.slice(1) : folder + target,
    }));
  }

  const textPath = relationsOf("").find(({ type }) => type === "officeDocument")?.path ?? "word/document.xml";
  const body = childOf(partAt(textPath), "body");
  if (!body) throw new Error(`There is no text at ${textPath}.`);
  const relations = relationsOf(textPath);
  const related = (name: string) =>
    partAt(relations.find(({ type, path }) => type === name && paths.has(path))?.path ?? `word/${name}.xml`);
  const idsIn = (name: string) => new Set(related(name)?.children.map(({ attributes }) => attributes.id ?? ""));
  const fonts = ifSound(() => related("fontTable"));
  const properties = ifSound(() => unpack("docProps/core.xml"));
  return {
    body,
    styles: new Map(related("styles")?.children.map((style) => [style.attributes.styleId ?? "", style])),
    numbering: related("numbering"),
    fonts: new Map(fonts?.children.map((font) => [font.attributes.name ?? "", font])),
    ids: {
      footnotes: idsIn("footnotes"),
      endnotes: idsIn("endnotes"),
      comments: idsIn("comments"),
      relations: new Set(relations.map(({ id }) => id)),
    },
    isReturnedCopy: properties !== undefined && strFromU8(properties).includes(READING_COPY),
  };
}

/** For what the text can do without. */
function ifSound<T>(read: () => T): T | undefined {
  try {
    return read();
  } catch {
    return undefined;
  }
}
