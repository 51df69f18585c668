import {
  type Binder,
  findRoot,
  nodesMissingWords,
  rollDay,
  type SceneContent,
  totalWords,
  type WordTotal,
  withAutoTitle,
  withWordsOfAll,
  wordsOfContent,
} from "@marlevo/core";
import type { ProjectHost } from "../../host/projectHost";
import type { ProjectState } from "../projectState";
import type { ControllerDeps } from "./controllerDeps";
import { loadScene } from "./loadScene";
import { type ManifestSaves, withBinder } from "./manifestSaves";

/** Enough to save seldom, few enough to lose little when the project is closed in between. */
const SCENES_PER_SAVE = 25;
/** Each of them writes the whole outline, so a long one may not have more than a short one. */
const MOST_SAVES = 20;

/** What the outline knows of the texts: their words, the titles taken from them, and what was written today. */
export function createWordCounts({ host, get, set }: ControllerDeps, manifest: ManifestSaves) {
  let run = 0;

  function noteTexts(texts: readonly SavedText[]): void {
    const counts = new Map(texts.map(({ nodeId, content, words }) => [nodeId, words ?? wordsOfContent(content)]));
    const withTitle = (binder: Binder, { nodeId, content }: SavedText) => withAutoTitle(binder, nodeId, content);
    manifest.changeLater((current) =>
      withBinder(current, texts.reduce(withTitle, withWordsOfAll(current.binder, counts))),
    );
  }

  /**
   * Counts the scenes that no one has counted yet, one at each turn of the loop, so that the author never waits for it.
   * The outline takes the counts in batches, as each change of it makes the binder look for what to draw anew.
   */
  async function fillMissing(): Promise<void> {
    const ownRun = ++run;
    const scenes = nodesMissingWords(get().manifest?.binder ?? []);
    set({ wordsPending: scenes.length });
    const perSave = Math.max(SCENES_PER_SAVE, scenes.length / MOST_SAVES);
    let counts = new Map<string, number>();
    for (const [done, { id }] of scenes.entries()) {
      const words = id === get().editing?.nodeId ? null : await countOnDisk(host, id); // the open scene is counted as it is written
      await new Promise((resolve) => setTimeout(resolve));
      if (ownRun !== run) return;
      if (words !== null) counts.set(id, words);
      set({ wordsPending: scenes.length - done - 1 });
      if (counts.size >= perSave || done === scenes.length - 1) {
        const counted = counts;
        manifest.changeBinder((binder) => withWordsOfAll(binder, counted));
        counts = new Map();
      }
    }
    startDay();
  }

  /** Asked before each change of a text, so that the first words after midnight belong to the new day. */
  function startDay(): void {
    const { manifest: current } = get();
    if (!current) return;
    if (rollDay(current.goals, 0) === current.goals) return; // at nearly every key press: nothing is added up for it
    const total = manuscriptTotal(get());
    manifest.change((latest) => ({ ...latest, goals: rollDay(latest.goals, total) }));
  }

  function stop(): void {
    run++;
  }

  return { noteTexts, fillMissing, startDay, stop };
}

interface SavedText {
  readonly nodeId: string;
  readonly content: SceneContent;
  readonly words?: number;
}

export type WordCounts = ReturnType<typeof createWordCounts>;

export function manuscriptTotal(state: ProjectState): number {
  return state.manifest ? totalOf(state, findRoot(state.manifest.binder, "manuscript").id).words : 0;
}

/** The words of a scene or folder, with the open scene as it is being written. */
export function totalOf({ manifest, editing, words }: ProjectState, nodeId: string): WordTotal {
  return totalWords(manifest?.binder ?? NOTHING, nodeId, editing && { id: editing.nodeId, words });
}

const NOTHING: Binder = [];

/** null for one that cannot be read now. */
function countOnDisk(host: ProjectHost, nodeId: string): Promise<number | null> {
  return loadScene(host, nodeId).then(
    ({ content }) => wordsOfContent(content),
    () => null,
  );
}
