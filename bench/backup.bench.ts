import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createBackupManager, LocalFolderStore } from "@marlevo/core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { plantPictures } from "./plantPictures";
import { plantQuijote } from "./plantQuijote";
import { type Row, timed } from "./row";

/** The safety copies that are made while the author writes: only what has changed since the one before takes time. */
export default async function addRows(row: Row): Promise<void> {
  for (const pictures of [100, 1000]) {
    const folder = mkdtempSync(join(tmpdir(), "medida-"));
    const path = join(folder, "Novela.marlevo");
    await plantQuijote(path);
    const fs = new NodeFileSystem();
    const store = new LocalFolderStore(fs, path);
    await plantPictures(store, pictures);
    await store.close();

    const backups = createBackupManager({ fs, tickMs: 0 });
    await backups.projectOpened({ path, title: "Novela" });
    let copies = 0;
    const copy = () =>
      timed(async () => {
        if (!(await backups.runNow())?.ok) throw new Error("No copy was made.");
      });
    await row(`The first safety copy of a novel with ${pictures} pictures`, async () => {
      await backups.setFolder(join(folder, `copias ${++copies}`));
      return copy();
    });
    await row("The next one", copy);
    rmSync(folder, { recursive: true });
  }
}
