import { readFileSync } from "node:fs";
import { type CloudQuota, type FileSystemPort, fieldsOf, inFileOrder, toFileText } from "@marlevo/core";

/** What this computer remembers of the account: the content of "cloud-session.json". */
export interface CloudSettings {
  readonly uid: string | null;
  readonly email: string | null;
  readonly displayName: string | null;
  readonly emailVerified: boolean;
  /** Encrypted with the desktop's keyring; empty when nobody is signed in. */
  readonly refreshTokenEnc: string;
  /** The folders that sync, in the order in which they were switched on. */
  readonly enabledProjects: readonly string[];
  /** For which account each was last: whoever signs in next must not find the other's books in their own cloud. */
  readonly enabledFor: Readonly<Record<string, string>>;
  /** What the folders are known by. One that never synced stands here once the author has said that it is not to. */
  readonly books: Readonly<Record<string, KnownBook>>;
  readonly cachedQuota: CloudQuota | null;
}

export interface KnownBook {
  readonly projectId: string;
  /** The identity of its folder. */
  readonly place: string;
}

export interface CloudSettingsFile {
  readonly stored: CloudSettings;
  write(settings: CloudSettings): Promise<void>;
}

export const SIGNED_OUT = {
  uid: null,
  email: null,
  displayName: null,
  emailVerified: false,
  refreshTokenEnc: "",
  cachedQuota: null,
} as const;

export function openCloudSettings(fs: FileSystemPort, path: string): CloudSettingsFile {
  return {
    stored: readCloudSettings(path),
    write: (settings) => inFileOrder(path, async () => void (await fs.writeTextAtomic(path, toFileText(settings)))),
  };
}

function readCloudSettings(path: string): CloudSettings {
  const stored = fieldsOf(readJson(path));
  const { usedBytes, syncedProjectCount } = fieldsOf(stored.cachedQuota);
  const hasQuota = typeof usedBytes === "number" && typeof syncedProjectCount === "number";
  return {
    uid: textOrNull(stored.uid),
    email: textOrNull(stored.email),
    displayName: textOrNull(stored.displayName),
    emailVerified: stored.emailVerified === true,
    refreshTokenEnc: textOrNull(stored.refreshTokenEnc) ?? "",
    enabledProjects: Array.isArray(stored.enabledProjects) ? stored.enabledProjects.filter(isText) : [],
    enabledFor: Object.fromEntries(Object.entries(fieldsOf(stored.enabledFor)).filter(hasText)),
    books: Object.fromEntries(Object.entries(fieldsOf(stored.books)).filter(hasBook)),
    cachedQuota: hasQuota ? { usedBytes, syncedProjectCount } : null,
  };
}

function readJson(path: string): unknown {
  try {
    return JSON.parse(readFileSync(path, "utf8"));
  } catch {
    return null; // signing in again brings all of it back
  }
}

const isText = (value: unknown): value is string => typeof value === "string";
const hasText = (entry: [string, unknown]): entry is [string, string] => isText(entry[1]);
function hasBook(entry: [string, unknown]): entry is [string, KnownBook] {
  const { projectId, place } = fieldsOf(entry[1]);
  return isText(projectId) && isText(place);
}
const textOrNull = (value: unknown) => (isText(value) ? value : null);
