import type { BinderNode } from "../binder/binderNode";
import type { ProjectManifest } from "../store/records";

/**
 * Marks scenes that have grown too long for the cloud, each with the revision of its text. The older one that the cloud
 * still has would pass for the whole scene on every other computer. A mark that already says so stays as it is.
 */
export function withUnsentScenes(
  manifest: ProjectManifest,
  scenes: ReadonlyMap<string, { readonly rev: number; readonly cloudRev: number }>,
): ProjectManifest {
  const binder = manifest.binder.map((node) => {
    const scene = scenes.get(node.id);
    return scene && scene.cloudRev >= (node.unsentRev ?? 0) ? { ...node, unsentRev: scene.rev } : node;
  });
  return binder.some((node, i) => node !== manifest.binder[i]) ? { ...manifest, binder } : manifest;
}

/** Whether this computer lacks what was last written in a scene. `rev` is that of the text that lies here, 0 without any. */
export function isElsewhere({ words, unsentRev = 0 }: BinderNode, rev: number): boolean {
  return rev === 0 ? Boolean(words) : rev < unsentRev;
}
