/*
 * Writes one paragraph for each reason, with its count and, where they help, the file names or the
 * extensions.
 */
import type { ImportSkip } from "@marlevo/core";
import { t } from "../../i18n/t";

/** How many were left out for each reason. Only of what may hold texts are there few enough to name them. */
export function SkippedPaths({ skipped, withExtensions }: SkippedPathsProps) {
  return [...countBy(skipped, ({ reason }) => reason)].map(([reason, count]) => {
    // Without withExtensions this is empty, and so is the list of extensions. Files that have no
    // extension are not counted in it.
    const others = skipped.filter((skip) => withExtensions && skip.reason === reason && skip.extension !== undefined);
    const extensions = [...countBy(others, ({ extension }) => extension)].map(([name, times]) => `.${name} × ${times}`);
    // Keeps what follows the last slash. Without a slash lastIndexOf gives -1, so the slice starts
    // at 0 and keeps the whole path.
    const named = skipped
      .filter((skip) => skip.reason === reason)
      .map(({ path }) => path.slice(path.lastIndexOf("/") + 1));
    return (
      <p key={reason}>
        {t("import.skippedEach", { what: t(`import.reasons.${reason}`), count })}
        {isNamed(reason) && ` (${named.join(", ")})`}
        {extensions.length > 0 && ` (${extensions.join(", ")})`}
      </p>
    );
  });
}

export interface SkippedPathsProps {
  readonly skipped: readonly ImportSkip[];
  readonly withExtensions?: boolean | undefined;
}

/**
 * LeftOut asks this too, to unfold its section when there are names to read.
 */
export function isNamed(reason: ImportSkip["reason"]): boolean {
  return reason === "too-large" || reason === "unreadable";
}

function countBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): ReadonlyMap<Key, number> {
  const counts = new Map<Key, number>();
  // A key met for the first time counts from 0. The map keeps the order of first appearance, which
  // becomes the order of the paragraphs.
  for (const item of items) counts.set(keyOf(item), (counts.get(keyOf(item)) ?? 0) + 1);
  return counts;
}
