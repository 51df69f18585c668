import {
  cleanTerm,
  findEntry,
  type GlossaryEntry,
  isSame,
  joinEntries,
  mergeEntries,
  newGlossaryEntry,
  normalizeAliases,
  resolveEntry,
  withDefinition,
} from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { GlossaryPatch, GlossaryStore } from "../projectController";
import { createRecords } from "./records";

export function createGlossary({ host, get, set, fail, showSaveStates, unsaved }: ControllerDeps) {
  const records = createRecords({
    kind: "glossary",
    get: () => get().glossary,
    set: (glossary) => set({ glossary }),
    list: host.listGlossary,
    save: host.saveGlossaryEntry,
    tellLoadFailed: (error) => fail("notice.glossaryLoadFailed", error),
    tellSaveFailed: (error) => fail("notice.glossarySaveFailed", error),
    showSaveStates,
    unsaved,
  });
  const isSelected = (id: string) => get().glossaryView?.selectedId === id;
  const selectEntry = (selectedId: string | null) => set({ glossaryView: { selectedId } });

  const operations: GlossaryStore = {
    async sendTerm(selection, firstSeenDocId) {
      const term = cleanTerm(selection);
      if (term === "") return null;
      let created = false;
      const entry = await records.add(async () => {
        const known = findEntry(get().glossary, term); // only at its turn: the word may have been sent twice
        if (known) return known;
        created = true;
        return host.saveGlossaryEntry(newGlossaryEntry(term, firstSeenDocId), 0);
      });
      return entry && { entry, created };
    },
    updateEntry(id, patch) {
      const before = records.findLive(id);
      return records.change(id, (entry) => {
        const isTheirs = before && entry !== before; // another computer has written it, and the disk told so only now
        const changed = isTheirs ? joinEntries(before, withPatch(before, patch), entry) : withPatch(entry, patch);
        return isSame(changed, entry) ? entry : changed;
      });
    },
    async trashEntry(id) {
      const removal = records.remove(id);
      if (isSelected(id)) selectEntry(null);
      await removal;
    },
    async mergeInto(targetId, sourceId) {
      const [target, source] = [records.findLive(targetId), records.findLive(sourceId)];
      const merged = target && source && mergeEntries(target, source);
      if (!merged) return;
      const { mergedInto, deletedAt } = merged.source;
      const saved = await records.change(targetId, (latest) => mergeEntries(latest, source)?.target ?? latest);
      if (!saved) return; // the other entry goes only once the disk has its words in this one
      await records.change(sourceId, (latest) => ({ ...latest, mergedInto, deletedAt }));
      if (isSelected(sourceId)) selectEntry(targetId);
    },
    openView: (id) => selectEntry(id === undefined ? null : (resolveEntry(get().glossary, id)?.id ?? null)),
    selectEntry,
    closeView: () => set({ glossaryView: null }),
  };
  return { operations, records };
}

function withPatch(entry: GlossaryEntry, patch: GlossaryPatch): GlossaryEntry {
  const term = cleanTerm(patch.term ?? "") || entry.term;
  const hasNewForms = patch.term !== undefined || patch.aliases !== undefined;
  const changed: GlossaryEntry = {
    ...entry,
    term,
    aliases: hasNewForms ? normalizeAliases(term, patch.aliases ?? entry.aliases) : entry.aliases,
    ...(patch.category !== undefined && { category: patch.category.trim() || undefined }),
    ...(patch.bibleNodeId !== undefined && { bibleNodeId: patch.bibleNodeId ?? undefined }),
  };
  return patch.definition === undefined ? changed : withDefinition(changed, patch.definition);
}
