import {
  cleanLine,
  createMeta,
  cutTo,
  findNode,
  keepIfSame,
  type LayoutRecord,
  nameBeside,
  newId,
} from "@marlevo/core";
import { buildManuscriptSource, createLayoutBundle, mendFrames } from "@marlevo/layout-engine";
import type { ControllerDeps } from "../project/controllerDeps";
import type { SceneTexts } from "../project/sceneTexts";
import type { LayoutsStore } from "../projectController";
import { createHistory } from "./history";
import { createRecords } from "./records";

const MAX_TITLE = 200;

/** What the layout of all books together is called, until the author names it. */
export const WHOLE_MANUSCRIPT = "Manuscrito completo";

export function createLayouts(deps: ControllerDeps, texts: SceneTexts) {
  const { host, get, set, notify, fail, showSaveStates, unsaved } = deps;
  const records = createRecords<LayoutRecord>({
    kind: "layouts",
    get: () => get().layouts,
    set: (layouts) => set({ layouts }),
    list: host.listLayouts,
    /** The disk has the bundle as it was sent. It stays the same object, so that the pages aren't laid out again. */
    save: async (layout, rev) => ({ ...(await host.saveLayout(layout, rev)), bundle: layout.bundle }),
    tellLoadFailed: (error) => fail("notice.layoutLoadFailed", error),
    tellSaveFailed: (error) => fail("notice.layoutSaveFailed", error),
    showSaveStates,
    unsaved,
    mend: (layout) => ({ ...layout, bundle: mendFrames(layout.bundle) }),
    /** Two layouts cannot be laid over each other. The author goes on in this one, and the other device's stands beside it. */
    async onConflict(theirs, merged) {
      if (merged.bundle.styles === theirs.bundle.styles) return; // made from theirs
      records.put(await host.saveLayout(asNew({ ...theirs, title: nameBeside(theirs.title) }), 0));
    },
  });

  const { edit, part, follow, remember, undo, redo } = createHistory(deps, records, "bundle");

  const operations: LayoutsStore = {
    async bring(bookId, preset) {
      const binder = get().manifest?.binder;
      if (!binder) return null;
      const { role, title } = findNode(binder, bookId);
      return records.add(async () => {
        const ofBook = (layout: LayoutRecord) => layout.sourceNodeId === bookId && layout.deletedAt === null;
        // The list may not have come yet, or another device has laid the book out meanwhile.
        const known = get().layouts.find(ofBook) ?? (await host.listLayouts()).find(ofBook);
        if (known) return known;
        const meta = createMeta();
        const layout: LayoutRecord = {
          ...meta,
          rev: 0,
          title: role === "manuscript" ? WHOLE_MANUSCRIPT : cutTo(title, MAX_TITLE),
          sourceNodeId: bookId,
          bundle: createLayoutBundle({ id: meta.id, preset }),
        };
        return host.saveLayout(layout, 0);
      });
    },
    async update(id, change, { history = true } = {}) {
      const before = records.findLive(id)?.bundle;
      const bundle = before && keepIfSame(before, change(before));
      if (!bundle || bundle === before) return;
      if (history === "part") await part(id, bundle);
      else if (history) await edit(id, bundle);
      else follow(id, bundle);
    },
    remember,
    undo,
    redo,
    async loadSource({ sourceNodeId }) {
      await texts.save(); // the pages show what was written a moment ago
      const { manifest } = get();
      if (!manifest) return null;
      try {
        return await buildManuscriptSource(manifest.binder, host, sourceNodeId);
      } catch (error) {
        fail("notice.bookReadFailed", error);
        return null;
      }
    },
    async rename(id, typed) {
      const title = cleanLine(typed, MAX_TITLE);
      await records.change(id, (layout) => (title === "" || title === layout.title ? layout : { ...layout, title }));
    },
    async remove(id) {
      const { title = "" } = records.findLive(id) ?? {};
      await records.remove(id);
      notify("info", "notice.removed", { title }, { kind: "restore", among: "layouts", id });
    },
    async restore(id) {
      await records.restore(id);
    },
  };
  return { operations, records };
}

function asNew(layout: LayoutRecord): LayoutRecord {
  const id = newId();
  const document = { ...layout.bundle.document, id };
  return { ...layout, ...createMeta(), id, rev: 0, bundle: { ...layout.bundle, document } };
}
