import { ProjectAwayError } from "../record/errors";
import type { FileSystemPort } from "./fileSystemPort";
import { projectPaths } from "./projectPaths";
import { manifestPlace, mendManifest } from "./recordKinds";
import type { ProjectManifest } from "./records";
import { readStoredJson } from "./storedJson";

/** Reads a project's "project.json" without opening the project. */
export async function readManifest(fs: FileSystemPort, folder: string): Promise<ProjectManifest> {
  const place = manifestPlace(projectPaths(folder));
  const stored = await readStoredJson(fs, place.file);
  if (stored.state === "missing") throw (await fs.isDirectory(folder)) ? place.missingError() : new ProjectAwayError();
  if (stored.state === "sound" && place.isSound(stored.value)) return mendManifest(stored.value);
  throw place.damagedError(stored.state === "damaged" ? stored.cause : new Error("forma inesperada"));
}

/** From the text of a file that is known to be sound. */
export function manifestFrom(text: string): ProjectManifest {
  return mendManifest(JSON.parse(text));
}
