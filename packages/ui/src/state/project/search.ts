import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { createDelay } from "./delay";

type Operations = Pick<
  ProjectController,
  "setSearchQuery" | "clearSearch" | "findFirst" | "openSearchResult" | "rebuildSearchIndex"
>;

const NOTHING = { results: [], scenes: 0 };

const TYPING_PAUSE_MS = 200;

/** Searches while the author types. Only the answer to the latest query ever shows. */
export function createSearch(
  { host, get, set }: ControllerDeps,
  openOccurrence: ProjectController["openOccurrence"],
): { readonly operations: Operations; readonly reset: () => void } {
  const later = createDelay(() => run());
  let latest = 0;

  async function run(): Promise<void> {
    const own = ++latest;
    const query = get().search?.query;
    if (query === undefined) return;
    const answer = await host.search(query).catch(() => null);
    if (own === latest) set({ search: { query, ...(answer ?? NOTHING), loading: false, failed: answer === null } });
  }

  function setSearchQuery(query: string): void {
    latest++; // the answer on its way is to an older query
    if (query.trim() === "") {
      later.stop();
      set({ search: null });
      return;
    }
    set({ search: { ...NOTHING, ...get().search, query, loading: true, failed: false } });
    later.start(TYPING_PAUSE_MS);
  }

  const operations: Operations = {
    setSearchQuery,
    clearSearch: () => setSearchQuery(""),
    async findFirst() {
      later.stop();
      if (get().search?.loading) await run();
      const { search } = get();
      return search?.loading ? undefined : search?.results[0];
    },
    openSearchResult: ({ nodeId }) => openOccurrence(nodeId, get().search?.query ?? ""),
    async rebuildSearchIndex() {
      await host.rebuildSearchIndex().catch(() => {}); // the search below shows what the index can do
      await run();
    },
  };
  return { operations, reset: () => setSearchQuery("") };
}
