import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { createDelay } from "./delay";

type Operations = Pick<ProjectController, "setSearchQuery" | "clearSearch" | "openSearchResult" | "rebuildSearchIndex">;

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
    if (own === latest) set({ search: { query, results: answer ?? [], loading: false, failed: answer === null } });
  }

  function setSearchQuery(query: string): void {
    latest++; // the answer on its way is to an older query
    if (query.trim() === "") {
      later.stop();
      set({ search: null });
      return;
    }
    set({ search: { query, results: get().search?.results ?? [], loading: true, failed: false } });
    later.start(TYPING_PAUSE_MS);
  }

  const operations: Operations = {
    setSearchQuery,
    clearSearch: () => setSearchQuery(""),
    openSearchResult: ({ nodeId }) => openOccurrence(nodeId, get().search?.query ?? ""),
    async rebuildSearchIndex() {
      await host.rebuildSearchIndex().catch(() => {}); // the search below shows what the index can do
      await run();
    },
  };
  return { operations, reset: () => setSearchQuery("") };
}
