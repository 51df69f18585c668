import { createBookFolders } from "./bookFolders";
import { CloudAccount } from "./cloudAccount";
import { createCloudBooks } from "./cloudBooks";
import { type DesktopCloudOptions, DesktopCloudService } from "./desktopCloudService";
import { createShowcase } from "./showcase";

/** All that this computer does with the author's account. Runs, settled conflicts and downloads take their turns. */
export function createCloud(options: DesktopCloudOptions) {
  let lastTask: Promise<unknown> = Promise.resolve();
  function inOrder<T>(task: () => Promise<T>): Promise<T> {
    const run = lastTask.then(task, task);
    lastTask = run;
    return run;
  }
  const account = new CloudAccount(options);
  const needs = { ...options, account, folders: createBookFolders(account, options.fs), inOrder };
  return {
    cloud: new DesktopCloudService(needs),
    cloudBooks: createCloudBooks(needs),
    showcase: createShowcase(account),
  };
}

export type Cloud = ReturnType<typeof createCloud>;
