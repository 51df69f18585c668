import { changedNodes, type ProjectManifest, type ProjectSession } from "@marlevo/core";
import type { UnwrappedCalls } from "./desktopHost";

/** The outline of a long series weighs megabytes, and is saved again and again: only the nodes that changed travel. */
export function createOutlineSaves(calls: Pick<UnwrappedCalls, "saveManifest" | "saveManifestChange">) {
  let last: ProjectManifest | null = null;

  async function saveChange(manifest: ProjectManifest, expectedRev: number): Promise<ProjectManifest | null> {
    if (last?.id !== manifest.id || last.rev !== expectedRev) return null;
    const { binder, ...details } = manifest;
    const saved = await calls.saveManifestChange(details, changedNodes(last.binder, binder), expectedRev);
    return saved && { ...manifest, ...saved };
  }

  return {
    opened<T extends ProjectSession | null>(session: T): T {
      last = session?.manifest ?? last;
      return session;
    },
    async save(manifest: ProjectManifest, expectedRev: number): Promise<ProjectManifest> {
      last = (await saveChange(manifest, expectedRev)) ?? (await calls.saveManifest(manifest, expectedRev));
      return last;
    },
  };
}
