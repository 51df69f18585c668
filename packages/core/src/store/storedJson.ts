import { codeOf, type FileSystemPort, isMissingFile } from "./fileSystemPort";

export type StoredJson =
  | { readonly state: "sound"; readonly value: unknown; readonly length: number }
  | { readonly state: "missing" }
  | { readonly state: "damaged"; readonly cause: unknown; readonly text?: string };

/**
 * Reads a file that may be missing or damaged. Any other failure, such as a file that another program holds, is thrown:
 * the file may be whole, and taking it for damaged would put an old copy in its place.
 */
export async function readStoredJson(fs: FileSystemPort, path: string): Promise<StoredJson> {
  let text: string;
  try {
    text = (await fs.readText(path)).replace(/^\uFEFF/, ""); // some text editors begin every file with this mark
  } catch (error) {
    if (isMissingFile(error)) return { state: "missing" };
    if (LASTING_DAMAGE.has(codeOf(error))) return { state: "damaged", cause: error };
    throw error;
  }
  try {
    return { state: "sound", value: JSON.parse(text), length: text.length };
  } catch (cause) {
    return { state: "damaged", cause, text };
  }
}

/** A bad sector does not heal, nor does a folder that a repaired disk has in the file's place. */
const LASTING_DAMAGE: ReadonlySet<unknown> = new Set(["EIO", "EISDIR"]);

/** The form of every file in a project folder: people read them, and the cloud compares them byte by byte. */
export function toFileText(value: unknown): string {
  return JSON.stringify(value, null, 2);
}

/** A time that may stand in a file's name; as text such names sort by time. */
export function timeInFileName(time: Date): string {
  return time.toISOString().replaceAll(":", "-");
}
