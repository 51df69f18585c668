import type { Binder } from "../binder/binderNode";
import { ancestorsOf } from "../binder/lookups";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import { formsOf, liveEntries } from "../glossary/liveEntries";
import { isDeleted } from "../record/entityMeta";

/** What the spell checker must accept in this project: the words of the glossary and the titles of the fichas. */
export function projectSpellWords(glossary: readonly GlossaryEntry[], binder: Binder): string[] {
  const fichas = binder.filter(
    (node) =>
      node.kind === "text" && !isDeleted(node) && ancestorsOf(binder, node).some((folder) => folder.role === "bible"),
  );
  const words = new Set([...liveEntries(glossary).flatMap(formsOf), ...fichas.map((ficha) => ficha.title)]);
  words.delete("");
  return [...words];
}
