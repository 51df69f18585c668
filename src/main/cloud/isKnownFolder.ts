import type { FileSystemPort } from "@marlevo/core";
import type { CloudAccount } from "./cloudAccount";
import { createSyncFiles } from "./syncFiles";

/**
 * Whether this computer has synced the folder with the account before. What the folder itself remembers may have come with it
 * from somebody else.
 */
export async function isKnownFolder(account: CloudAccount, fs: FileSystemPort, folder: string): Promise<boolean> {
  return account.hasEnabled(folder) && (await createSyncFiles(fs, folder).lastSync()).uid === account.uid;
}
