import { type Binder, type BinderNode, bringBack, isInTrash, type ProjectManifest } from "@marlevo/core";
import type { ControllerDeps } from "./controllerDeps";
import { createDelay } from "./delay";
import { isNamed, LATE_SAVE_MS, RETRY_DELAY_MS, slowDisk } from "./failure";
import { createSerialQueue } from "./serialQueue";
import { takeSaved } from "./takeSaved";

export type ManifestChange = (manifest: ProjectManifest) => ProjectManifest;

/** Typing saves the scene alone. Its word count follows once the author rests, for the outline is a large file. */
const COUNTS_DELAY_MS = 5000;

/**
 * The outline and the settings of the project. A change is a function, always applied to what stands there at that moment;
 * it shows at once, and saves follow each other behind. `unsavedScenes` names those with words that the disk does not have yet.
 */
export function createManifestSaves(deps: ControllerDeps, unsavedScenes: () => ReadonlySet<string>) {
  const { host, get, set, takeBack, tellUnsaved, tellSaved, showSaveStates, unsaved } = deps;
  const queue = createSerialQueue();
  const later = createDelay(() => saveAll().catch(() => {})); // the notice is up already
  /** The nodes that the author writes about in a box of their own. */
  const open = new Set<string>();
  let isUnsaved = false;
  let hasFailed = false;
  /** A save is due without a change. */
  let isAsked = false;

  function change(edit: ManifestChange): void {
    if (!apply(edit)) return;
    showSaveStates("outline", ["saving"]);
    saveAll().catch(() => {});
  }

  /** For what follows from the texts and can always be worked out again. */
  function changeLater(edit: ManifestChange): void {
    if (apply(edit) && !hasFailed) later.start(COUNTS_DELAY_MS); // or an author who types on would put off the next try for ever
  }

  function changeBinder(edit: (binder: Binder) => Binder): void {
    change((manifest) => withBinder(manifest, edit(manifest.binder)));
  }

  /** For whoever writes on in something that another computer has thrown away meanwhile. */
  function keepInOutline(id: string): void {
    const before = get().manifest;
    changeBinder((binder) => bringBack(binder, id));
    if (get().manifest !== before) takeBack("notice.trashed");
  }

  /** Until the result is called another computer can't take it away: its box would go in mid-sentence. */
  function keepOpen(id: string): () => void {
    open.add(id);
    return () => void open.delete(id);
  }

  /** What another computer has thrown away comes back where the author writes. What they threw away themselves does not. */
  function take(manifest: ProjectManifest, here: Binder): void {
    const written = unsavedScenes();
    const isHeld = (node: BinderNode) => open.has(node.id) || (written.has(node.id) && !isInTrash(here, node));
    const binder = here.filter(isHeld).reduce((all, { id }) => bringBack(all, id), manifest.binder);
    set({ manifest: withBinder(manifest, binder) });
    if (binder === manifest.binder) return;
    isUnsaved = true;
    saveAll().catch(() => {});
  }

  function saveAll(): Promise<void> {
    later.stop();
    return queue.run(saveLatest);
  }

  /** For a disk that took nothing when the project opened: the author must hear of it before writing, and when it is over. */
  function tryUntilSaved(): void {
    isAsked = true;
    void saveAll();
  }

  /** Another device has written the outline: a save finds that out, and comes back with what both hold. */
  function readAgain(): Promise<void> {
    isAsked = true;
    return saveAll().catch(() => {}); // the notice is up already
  }

  function isSaved(): boolean {
    return !isUnsaved && queue.isIdle();
  }

  function apply(edit: ManifestChange): boolean {
    const { manifest } = get();
    const changed = manifest && edit(manifest);
    if (!changed || changed === manifest) return false;
    set({ manifest: changed });
    isUnsaved = true;
    return true;
  }

  async function saveLatest(): Promise<void> {
    const sent = get().manifest;
    if (!(isUnsaved || isAsked) || !sent) return; // it went along with the save before
    const hasChanges = isUnsaved;
    isUnsaved = false;
    hasFailed = false;
    const late = setTimeout(() => {
      if (hasChanges) unsaved.keep({ outline: get().manifest });
      showSaveStates("outline", ["error"]);
      tellUnsaved("outline", slowDisk());
    }, LATE_SAVE_MS);
    try {
      const saved = await host.saveManifest(sent, sent.rev);
      const { manifest } = get();
      if (manifest?.id === saved.id) take(takeSaved(saved, sent, manifest), manifest.binder);
      isAsked = false;
      unsaved.keep({ outline: null });
      tellSaved("outline");
      showSaveStates("outline", isUnsaved ? ["saving"] : []);
    } catch (error) {
      if (get().manifest?.id !== sent.id) throw error; // its project was closed
      isUnsaved ||= hasChanges;
      hasFailed = true;
      if (isUnsaved) unsaved.keep({ outline: get().manifest });
      showSaveStates("outline", ["error"]);
      tellUnsaved("outline", error, isNamed(error, "RevisionConflictError") ? "notice.manifestConflict" : undefined);
      later.start(RETRY_DELAY_MS);
      if (hasChanges) throw error; // else nothing is lost with the project
    } finally {
      clearTimeout(late);
    }
  }

  function reset(): void {
    later.stop();
    isUnsaved = false;
    hasFailed = false;
    isAsked = false;
    showSaveStates("outline", []);
  }

  return {
    change,
    changeLater,
    changeBinder,
    keepInOutline,
    keepOpen,
    saveAll,
    tryUntilSaved,
    readAgain,
    isSaved,
    reset,
  };
}

export function withBinder(manifest: ProjectManifest, binder: Binder): ProjectManifest {
  return binder === manifest.binder ? manifest : { ...manifest, binder };
}

export type ManifestSaves = ReturnType<typeof createManifestSaves>;
