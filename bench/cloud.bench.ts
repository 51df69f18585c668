import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { monitorEventLoopDelay } from "node:perf_hooks";
import { LocalFolderStore } from "@marlevo/core";
import { createStandInCloud, settingsOf } from "../e2e/cloud/standInCloud";
import { openCloudLine } from "../src/main/cloud/cloudHttp";
import { FirebaseAuthRestClient } from "../src/main/cloud/firebaseAuthRestClient";
import { type FirebaseConfig, readFirebaseConfig } from "../src/main/cloud/firebaseConfig";
import { FirebaseRestCloudSyncPort } from "../src/main/cloud/firebaseRestCloudSyncPort";
import { runProjectSync } from "../src/main/cloud/runProjectSync";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { plantPictures } from "./plantPictures";
import { plantQuijote } from "./plantQuijote";
import { type Row, timed } from "./row";

const PICTURES = 200;

/** The sync's own work: the cloud stands in the same process and answers at once. */
export default async function addRows(row: Row): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), "medida-"));
  const path = join(folder, "Novela.marlevo");
  await plantQuijote(path);
  const fs = new NodeFileSystem();
  const store = new LocalFolderStore(fs, path);
  await plantPictures(store, PICTURES);

  const cloud = createStandInCloud();
  const config = readFirebaseConfig(settingsOf("http://nube.test")) as FirebaseConfig;
  let authors = 0;
  async function signIn() {
    const email = `autor${++authors}@example.com`;
    cloud.accounts.add(email, "contraseña");
    const { uid, idToken } = await new FirebaseAuthRestClient(config, cloud.fetch).signInWithEmail(email, "contraseña");
    const port = new FirebaseRestCloudSyncPort(uid, async () => idToken, config, openCloudLine({ http: cloud.fetch }));
    return {
      fs,
      folder: path,
      foreign: store.foreign,
      cloud: port,
      uid,
      deviceId: "escritorio",
      now: () => new Date(),
      read: new Map(),
    };
  }

  let needs = await signIn();
  await row(`First upload of a novel of 400 scenes with ${PICTURES} pictures`, async () => {
    needs = await signIn();
    return timed(() => runProjectSync(needs));
  });
  await row("A sync of them with nothing to do", () => timed(() => runProjectSync(needs)));
  await row("The longest that a save waits for it", async () => {
    const delay = monitorEventLoopDelay({ resolution: 1 });
    delay.enable();
    await runProjectSync(needs);
    delay.disable();
    return delay.max / 1e6;
  });
  rmSync(folder, { recursive: true });
}
