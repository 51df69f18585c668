import { isDeleted } from "../record/entityMeta";
import { remembered } from "../record/remembered";
import type { AssetRecord } from "../store/records";
import { compareTexts } from "../text/compareTexts";
import { isFontMime } from "./assetType";

/** The images that the author still has in the project, oldest first. */
export const liveImages = remembered((assets: readonly AssetRecord[]): readonly AssetRecord[] =>
  assets
    .filter((asset) => !isDeleted(asset) && !isFontMime(asset.mime))
    .sort((a, b) => compareTexts(a.createdAt, b.createdAt)),
);
