import { EMPTY_REQUEST, type ReplaceRequest, reasonOf, undoReplace } from "@marlevo/core";
import { listNames } from "../../i18n/listNames";
import type { Replacer } from "../projectController";
import type { ReplacerState } from "../projectState";
import type { BookChanges } from "./bookChanges";
import type { ControllerDeps } from "./controllerDeps";
import { createDelay } from "./delay";
import type { SceneTexts } from "./sceneTexts";

const TYPING_PAUSE_MS = 300;

/** Find and replace in the whole book: a preview first, then the scenes that the author left ticked. */
export function createReplacer(
  { host, get, set, notify, fail }: ControllerDeps,
  texts: SceneTexts,
  { changeBook }: BookChanges,
  settle: () => Promise<boolean>,
): Replacer {
  const later = createDelay(() => preview());
  let latest = 0;

  function update(changes: Partial<ReplacerState>): void {
    const { replacer } = get();
    if (replacer) set({ replacer: { ...replacer, ...changes } });
  }

  async function preview(): Promise<void> {
    const own = ++latest;
    const request = get().replacer?.request;
    if (!request) return;
    if (request.find === "") return update({ preview: null, loading: false, error: null });
    try {
      await texts.save(); // the preview reads the disk
      const found = await host.previewReplace(request);
      if (own === latest) update({ preview: found, loading: false, error: null, excluded: new Set() });
    } catch (error) {
      if (own === latest) update({ preview: null, loading: false, error: reasonOf(error) });
    }
  }

  function searchAnew(request: ReplaceRequest, delayMs: number): void {
    latest++; // an answer on its way is to an older search
    update({ preview: null, loading: request.find !== "" });
    later.start(delayMs);
  }

  function stop(): void {
    latest++;
    later.stop();
  }

  return {
    open(initial) {
      const request = { ...EMPTY_REQUEST, ...initial };
      set({ replacer: { ...CLOSED, request } });
      searchAnew(request, 0);
    },
    close() {
      stop();
      const { result, request } = get().replacer ?? CLOSED;
      set({ replacer: null });
      if (!result?.changed.length) return;
      // What went wrong is seen in the text, and it may be in hundreds of scenes.
      const values = { find: request.find, scenes: result.changed.length };
      notify("info", "notice.replaced", values, { kind: "undo", replaced: result });
    },
    setRequest(patch) {
      const { replacer } = get();
      if (replacer?.step !== "edit") return;
      const request = { ...replacer.request, ...patch };
      update({ request });
      const isSameSearch = SEARCHED.every((field) => request[field] === replacer.request[field]);
      if (!isSameSearch) searchAnew(request, TYPING_PAUSE_MS);
    },
    toggleScene(nodeId) {
      const excluded = new Set(get().replacer?.excluded);
      if (!excluded.delete(nodeId)) excluded.add(nodeId);
      update({ excluded });
    },
    setAllIncluded(included) {
      const scenes = get().replacer?.preview?.scenes;
      if (scenes) update({ excluded: new Set(included ? [] : scenes.map((scene) => scene.nodeId)) });
    },
    async apply() {
      const { step, preview: found, excluded, request } = get().replacer ?? CLOSED;
      const chosen = found?.scenes.map((scene) => scene.nodeId).filter((id) => !excluded.has(id)) ?? [];
      if (step !== "edit" || chosen.length === 0) return;
      stop();
      update({ step: "running", error: null });
      try {
        await settle(); // the back end looks for the scenes in the outline
        const result = await changeBook(chosen, (id) => host.applyReplace(request, [id]));
        update({ step: "done", result });
      } catch (error) {
        update({ step: "edit", error: reasonOf(error) });
      }
    },
    async undo(replaced) {
      const nodeIds = replaced.changed.map(({ nodeId }) => nodeId);
      const inScene = (id: string) => ({ changed: replaced.changed.filter(({ nodeId }) => nodeId === id) });
      notify("info", "notice.replaceUndoing");
      try {
        const { changed, skipped } = await changeBook(nodeIds, (id) => undoReplace(host, inScene(id)));
        const kept = listNames(skipped.map(({ title }) => title));
        notify("info", kept ? "notice.replaceKept" : "notice.replaceUndone", { scenes: changed.length, kept });
      } catch (error) {
        fail("notice.restoreFailed", error);
      }
    },
  };
}

const SEARCHED = ["find", "matchCase", "wholeWord"] as const;

const CLOSED: ReplacerState = {
  step: "edit",
  request: EMPTY_REQUEST,
  preview: null,
  loading: false,
  excluded: new Set(),
  result: null,
  error: null,
};
