export interface DiffPart {
  readonly kind: "same" | "removed" | "added";
  readonly text: string;
}

/** The most cells of the comparison table, 16 MB: it is filled in the window, which must not stand still. */
const MAX_CELLS = 4_000_000;

/** How one list of texts becomes another. Between two texts that stay, what goes comes before what is new. */
export function editScript(before: readonly string[], after: readonly string[]): readonly DiffPart[] {
  const parts: DiffPart[] = [];
  let [i, j] = [0, 0];
  for (const [nextI, nextJ] of [...commonPairs(before, after), [before.length, after.length] as const]) {
    for (const text of before.slice(i, nextI)) parts.push({ kind: "removed", text });
    for (const text of after.slice(j, nextJ)) parts.push({ kind: "added", text });
    for (const text of before.slice(nextI, nextI + 1)) parts.push({ kind: "same", text });
    [i, j] = [nextI + 1, nextJ + 1];
  }
  return parts;
}

type Pair = readonly [inBefore: number, inAfter: number];

/** A longest common subsequence. What both lists begin with needs no table, so two versions of a long chapter compare at once. */
function commonPairs(a: readonly string[], b: readonly string[]): readonly Pair[] {
  const pairs: Pair[] = [];
  let start = 0;
  while (start < a.length && start < b.length && a[start] === b[start]) {
    pairs.push([start, start]);
    start++;
  }
  // The common end is cut off only where the table would be too large, since that can pair repeated paragraphs differently.
  let end = 0;
  if ((a.length - start) * (b.length - start) > MAX_CELLS) {
    while (end < Math.min(a.length, b.length) - start && a.at(-1 - end) === b.at(-1 - end)) end++;
  }
  for (const [i, j] of tablePairs(a.slice(start, a.length - end), b.slice(start, b.length - end))) {
    pairs.push([start + i, start + j]);
  }
  for (; end > 0; end--) pairs.push([a.length - end, b.length - end]);
  return pairs;
}

function tablePairs(a: readonly string[], b: readonly string[]): readonly Pair[] {
  if (a.length * b.length > MAX_CELLS) return [];
  const width = b.length + 1;
  const lengths = new Uint32Array((a.length + 1) * width); // of the longest common subsequence from i and j on
  for (let i = a.length - 1; i >= 0; i--) {
    for (let j = b.length - 1; j >= 0; j--) {
      const cell = i * width + j;
      lengths[cell] =
        a[i] === b[j]
          ? 1 + (lengths[cell + width + 1] ?? 0)
          : Math.max(lengths[cell + width] ?? 0, lengths[cell + 1] ?? 0);
    }
  }
  const pairs: Pair[] = [];
  for (let i = 0, j = 0; i < a.length && j < b.length; ) {
    const cell = i * width + j;
    if (a[i] === b[j]) pairs.push([i++, j++]);
    else if ((lengths[cell + width] ?? 0) >= (lengths[cell + 1] ?? 0)) i++;
    else j++;
  }
  return pairs;
}
