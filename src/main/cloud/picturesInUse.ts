import { type AssetRecord, isDeleted, isSoundRecord, restore, type SyncRecordHeader, toFileText } from "@marlevo/core";
import type { StepNeeds } from "./recordSteps";

type Headers = ReadonlyMap<string, Pick<SyncRecordHeader, "relPath" | "kind" | "deletedAt">>;

/**
 * Who takes a picture out of the gallery reads that fichas and maps lose it, and can't mean one that another device has just
 * given it to. For that one it comes back.
 */
export function createPicturesInUse({ local, cloudRecords, files, foreign, ledger, onTaken, now }: StepNeeds) {
  const removed = {
    here: removedFrom(local.records, cloudRecords),
    there: removedFrom(cloudRecords, local.records),
  };
  const wanted = new Set<string>();

  return {
    /** Looks for pictures in a text from one side that were not in `before`, and that the other side has removed. */
    look(side: "here" | "there", text: string, before = ""): void {
      for (const relPath of side === "here" ? removed.there : removed.here) {
        const id = relPath.slice("assets/".length, -".json".length);
        if (text.split(id).length > before.split(id).length) wanted.add(relPath);
      }
    },
    /** The next run tells the other devices. */
    async bringBack(): Promise<void> {
      for (const relPath of wanted) {
        const text = await files.readText(relPath);
        if (text === null || !isSoundRecord("asset-meta", text)) continue;
        const picture: AssetRecord = JSON.parse(text);
        if (!isDeleted(picture)) continue;
        if (await foreign.replaceText(relPath, text, toFileText(restore(picture, now())))) onTaken?.(relPath);
        ledger.isUnfinished = true;
      }
    },
  };
}

/** On this side alone. */
function removedFrom(side: Headers, other: Headers): readonly string[] {
  return [...side.values()].flatMap(({ relPath, kind, deletedAt }) =>
    kind === "asset-meta" && deletedAt !== null && other.get(relPath)?.deletedAt === null ? [relPath] : [],
  );
}

export type PicturesInUse = ReturnType<typeof createPicturesInUse>;
