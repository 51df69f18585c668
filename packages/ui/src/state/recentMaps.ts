import { readStored, writeStored } from "./localStore";

const MAX_RECENT = 8;

/** The drawn maps the author worked on last in a project, the latest first. */
export function readRecentMaps(projectId: string): readonly string[] {
  try {
    const ids: unknown = JSON.parse(readStored(keyOf(projectId)) || "[]");
    return Array.isArray(ids) ? ids.filter((id) => typeof id === "string").slice(0, MAX_RECENT) : [];
  } catch {
    return [];
  }
}

export function rememberMap(projectId: string, mapId: string): void {
  const others = readRecentMaps(projectId).filter((id) => id !== mapId);
  writeStored(keyOf(projectId), JSON.stringify([mapId, ...others].slice(0, MAX_RECENT)));
}

function keyOf(projectId: string): string {
  return `marlevo.recentMaps.${projectId}`;
}
