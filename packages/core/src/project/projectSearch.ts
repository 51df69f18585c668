import { occurrenceHits } from "../glossary/occurrenceHits";
import { NotFoundError } from "../record/errors";
import { contentPlainText } from "../scene/nodeText";
import type { ProjectStore } from "../store/projectStore";
import type { DocumentRecord } from "../store/records";
import { MemorySearchIndex } from "../text/memorySearchIndex";
import type { SearchIndex } from "../text/searchIndex";
import type { FoundScenes, SearchResult } from "../text/searchResult";
import { toFoundScenes, toSearchResults } from "../text/toSearchResults";

/** While the author writes on in one scene, a whole novel perhaps, it would be indexed anew with every save. */
const RESTS_MS = 2000;

/**
 * Searches the open project. The index fills up by itself while the author already writes;
 * whatever goes wrong with it, it is never the reason why a save or an opening fails.
 */
export function createProjectSearch(
  store: Pick<ProjectStore, "getManifest" | "loadDocument">,
  openIndex: () => Promise<SearchIndex>,
) {
  let index: SearchIndex | null = null;
  let filling = new AbortController();
  let isFilled = false;
  let lacksScenes = false;
  /** The revisions saved here. Some of these scenes may not stand in the outline yet: a new one's text is saved before its place. */
  const savedRevs = new Map<string, number>();
  const waiting = new Map<string, DocumentRecord>();
  let resting: ReturnType<typeof setTimeout> | undefined;

  fill().catch(() => {}); // The next opening tries again.

  /** Brings the index up to what the project's files hold, however they came there. */
  async function fill({ isAfresh = false, open = openIndex } = {}): Promise<void> {
    close();
    filling = new AbortController();
    const { signal } = filling;
    isFilled = false;
    lacksScenes = false;
    const opened = await open().catch(openInMemory);
    if (signal.aborted) return opened.close();
    index = opened;
    try {
      if (isAfresh) index.clear();
      await takeInAll(index, signal);
    } catch (error) {
      if (signal.aborted || open === openInMemory) throw error;
      await fill({ open: openInMemory }); // on a full disk the file takes only some of the scenes, and hides the others
    }
  }

  async function takeInAll(index: SearchIndex, signal: AbortSignal): Promise<void> {
    const { binder } = await store.getManifest();
    if (signal.aborted) return;
    const sceneIds = binder.filter((node) => node.kind === "text").map((node) => node.id);
    const ids = new Set([...sceneIds, ...savedRevs.keys()]);
    for (const id of index.ids()) if (!ids.has(id)) index.remove(id);
    for (const id of ids) {
      const document = await load(id);
      if (signal.aborted) return;
      if ((savedRevs.get(id) ?? -1) > (document?.rev ?? -1)) continue; // saved meanwhile, so what was read is older
      if (document) keepInStep(index, document);
      else index.remove(id);
    }
    isFilled = true;
  }

  async function load(id: string): Promise<DocumentRecord | null> {
    try {
      return await store.loadDocument(id);
    } catch (error) {
      if (!(error instanceof NotFoundError)) lacksScenes = true; // else nobody has written in it yet
      return null;
    }
  }

  function takeInSaved(): void {
    try {
      // Without an index it is being opened, and then reads every scene.
      if (index) for (const document of waiting.values()) keepInStep(index, document);
    } catch {
      lacksScenes = true;
    }
    waiting.clear();
  }

  function close(): void {
    filling.abort();
    clearTimeout(resting);
    index?.close();
    index = null;
  }

  return {
    async search(query: string): Promise<FoundScenes> {
      const { binder } = await store.getManifest();
      takeInSaved();
      return toFoundScenes(binder, index?.search(query) ?? []);
    },

    /** The scenes in which a word or one of its other forms stands, with exact counts. */
    async occurrences(forms: readonly string[]): Promise<readonly SearchResult[]> {
      const { binder } = await store.getManifest();
      takeInSaved();
      return index ? toSearchResults(binder, occurrenceHits(index, forms)) : [];
    },

    /** Every scene that can hold these whole words, or null when the index cannot tell. */
    scenesWith(words: string): ReadonlySet<string> | null {
      takeInSaved();
      if (!index || !isFilled || lacksScenes || !/[\p{L}\p{N}]/u.test(words)) return null;
      const phrase = `"${words.replace(/["“”«»]/g, " ")}"`;
      return new Set(index.search(phrase).map((hit) => hit.docId));
    },

    /** After each save of a scene. The index takes it in once the author rests, or when somebody searches. */
    update(document: DocumentRecord): void {
      savedRevs.set(document.id, document.rev);
      waiting.set(document.id, document);
      clearTimeout(resting);
      resting = setTimeout(takeInSaved, waiting.size > 1 ? 0 : RESTS_MS); // many scenes at once would hold everything up
    },

    /** Completes when every scene has been read again. */
    rebuild: () => fill({ isAfresh: true }),
    close,
  };
}

async function openInMemory(): Promise<SearchIndex> {
  return new MemorySearchIndex();
}

export type ProjectSearch = ReturnType<typeof createProjectSearch>;

/** By text and not only by revision: a copy of the project has the same id, and other words under the same revision. */
function keepInStep(index: SearchIndex, { id, rev, content }: DocumentRecord): void {
  const text = contentPlainText(content);
  if (index.revOf(id) !== rev || index.textOf(id) !== text) index.upsert({ id, rev, text });
}
