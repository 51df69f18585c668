import { writeSync } from "node:fs";
import { LocalFolderStore } from "@marlevo/core";
import { NodeFileSystem } from "./nodeFileSystem";

// Saves a project's manifest, scenes and notes as fast as it can until it is killed. Each acknowledged save is told as a
// line "id rev". Every record holds its next revision as its text, so a mix of two saves would show.

const [root = ""] = process.argv.slice(2);
const store = new LocalFolderStore(new NodeFileSystem(), root, { trustSameDevice: true, heartbeatMs: 1 });
const manifest = await store.open();
const { binder } = manifest;
writeSync(1, "open\n");
setTimeout(() => process.exit(), 10_000); // for the day when nobody comes to kill it

await Promise.all([
  saveForEver(manifest, (last) => {
    const synopsis = textFor(last.rev + 1).repeat(100);
    return store.saveManifest({ ...last, binder: binder.map((node) => ({ ...node, synopsis })) }, last.rev);
  }),
  ...(await store.listNotes()).map((note) =>
    saveForEver(note, (last) => store.saveNote({ ...last, text: textFor(last.rev + 1) }, last.rev)),
  ),
  ...(await store.listNotes()).map(async ({ anchor }) =>
    saveForEver(await store.loadDocument(anchor.docId), (last) => {
      const content = [{ type: "text", text: textFor(last.rev + 1).repeat(20) }];
      return store.saveDocument({ ...last, content: { type: "doc", content } }, last.rev);
    }),
  ),
]);

async function saveForEver<T extends { readonly id: string; readonly rev: number }>(
  first: T,
  save: (last: T) => Promise<T>,
): Promise<never> {
  for (let last = first; ; ) {
    last = await save(last);
    writeSync(1, `${last.id} ${last.rev}\n`);
  }
}

function textFor(rev: number): string {
  return `${rev} `.repeat(100);
}
