/*
 * Cleans and limits the tags of a binder node, and lists those in use.
 */
import { isDeleted } from "../record/entityMeta";
import { cleanLine } from "../text/cleanLine";
import { distinctTexts } from "../text/distinctTexts";
import type { BinderNode } from "./binderNode";

const MAX_TAGS = 12;
const MAX_TAG_LENGTH = 30;

export function cleanTag(tag: string): string {
  return cleanLine(tag, MAX_TAG_LENGTH);
}

export function normalizeTags(tags: readonly string[]): readonly string[] {
  // Cleaning comes before the comparison, so tags that differ only in what it removes count as
  // one. Cutting comes last, so repeats take none of the 12 places.
  return distinctTexts(tags.map(cleanTag)).slice(0, MAX_TAGS);
}

/** The tags that living scenes or images carry, in alphabetical order. */
export function usedTags(nodes: readonly Pick<BinderNode, "deletedAt" | "tags">[]): readonly string[] {
  const tags = nodes.filter((node) => !isDeleted(node)).flatMap((node) => node.tags ?? []);
  return [...distinctTexts(tags)].sort(ALPHABETICAL.compare);
}

/**
 * With base sensitivity, capitals and accents don't affect the order.
 */
const ALPHABETICAL = new Intl.Collator("es", { sensitivity: "base" });
