import { changedBlocks, type DocumentRecord, isSame } from "@marlevo/core";
import type { ProjectHost } from "@marlevo/ui";
import type { UnwrappedCalls } from "./desktopHost";

/**
 * While an author writes in one scene only the changed blocks travel. A whole novel may be open as one, and sending it at
 * each pause could be felt under the fingers.
 */
export function createSceneSaves(
  calls: Pick<UnwrappedCalls, "saveDocument" | "saveChange">,
): ProjectHost["saveDocument"] {
  let last: DocumentRecord | null = null;

  async function saveChange(document: DocumentRecord, expectedRev: number) {
    if (!last || last.rev !== expectedRev || !isSame(withoutText(last), withoutText(document))) return null;
    const change = changedBlocks(last.content, document.content);
    return calls.saveChange(document.id, change, expectedRev);
  }

  return async (document, expectedRev) => {
    const saved = (await saveChange(document, expectedRev)) ?? (await calls.saveDocument(document, expectedRev));
    last = { ...document, ...saved, content: document.content };
    return last;
  };
}

function withoutText(document: DocumentRecord): object {
  return { ...document, content: { ...document.content, content: null } };
}
