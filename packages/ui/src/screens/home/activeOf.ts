import type { RecentProject } from "@marlevo/core";

/** The list without what the author has put away. */
export function activeOf(recents: readonly RecentProject[]): readonly RecentProject[] {
  return recents.filter((project) => !project.archived);
}
