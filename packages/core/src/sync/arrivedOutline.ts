import { isSame } from "../record/isSame";
import type { ProjectManifest } from "../store/records";
import { mergeManifests } from "./mergeManifests";

/**
 * The outline that ours and the cloud's were both made from, when nobody answered whether the one `sent` last got there. It did
 * when nothing of it is missing there, and also when a title or goal of it stands there that was new: other devices may have
 * changed the rest since. Nodes tell nothing, for two devices can come to the same one.
 */
export function arrivedOutline(
  before: ProjectManifest,
  sent: ProjectManifest,
  theirs: ProjectManifest,
): ProjectManifest {
  const hasNews = FIELDS.some((name) => !isSame(sent[name], before[name]) && isSame(sent[name], theirs[name]));
  const isWhole = () => mergeManifests({ base: before, local: sent, cloud: theirs }).merged === theirs;
  return hasNews || isWhole() ? sent : before;
}

const FIELDS = ["title", "goals"] as const;
