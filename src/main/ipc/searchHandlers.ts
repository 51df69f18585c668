import { isTextUpTo, type ProjectService } from "@marlevo/core";
import type { FamilyHandlers } from "./handlers";

export function searchHandlers(projects: ProjectService): FamilyHandlers<"search"> {
  return {
    "search:query": ([query]) => {
      if (!isTextUpTo(1_000_000, query)) throw new TypeError("Búsqueda inválida");
      return projects.current.search.search(query);
    },
    "search:rebuild": async () => {
      await projects.current.search.rebuild();
      return null;
    },
  };
}
