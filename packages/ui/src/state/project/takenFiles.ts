import { hasCopyBeside } from "@marlevo/core";
import type { ControllerDeps } from "./controllerDeps";
import type { ManifestSaves } from "./manifestSaves";
import type { SceneTexts } from "./sceneTexts";
import type { Selection } from "./selection";

interface Readers {
  readonly manifest: ManifestSaves;
  readonly texts: SceneTexts;
  readonly selection: Selection;
  /** By the project's folder in which they lie. */
  readonly records: Readonly<Record<string, { readonly records: { readAgain(): Promise<void> } }>>;
}

/**
 * A sync writes files that the window holds. It reads them again, so that the screens show them and later saves start from them.
 * Answers how to look for what a shared drive has brought without telling.
 */
export function followTakenFiles(
  { host, get, notify }: ControllerDeps,
  { manifest, texts, selection, records }: Readers,
): () => Promise<void> {
  function take(relPaths: readonly string[]): void {
    if (!get().manifest) return; // whatever is opened next is read anew
    if (relPaths.includes("project.json")) void selection.followOutline(manifest.readAgain);
    const folders = new Set<string>();
    for (const path of relPaths) {
      const [folder = "", file = ""] = path.split("/");
      folders.add(folder);
      if (folder === "docs") texts.takeIn(file.replace(/\.json$/, "")).catch(() => {}); // its next save will tell
    }
    for (const [folder, { records: kind }] of Object.entries(records)) {
      if (folders.has(folder)) kind.readAgain().catch(() => {}); // so will theirs
    }
  }

  host.onTakenIn?.(take);
  return async () => {
    if (!get().manifest) return;
    const relPaths = await host.takeInCopies().catch(() => []); // the next look tries again
    take(relPaths);
    if (hasCopyBeside(relPaths)) notify("warning", "notice.copiesBeside");
    take(await host.foldersWithNews().catch(() => []));
  };
}
