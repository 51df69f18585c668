import { landmarksOf, type Pair } from "./landmarks";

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

/** A longest common subsequence. What both lists begin with needs no table, so two versions of a long chapter compare at once. */
export function commonPairs(a: readonly string[], b: readonly string[]): readonly Pair[] {
  const pairs: Pair[] = [];
  let start = 0;
  while (start < a.length && start < b.length && a[start] === b[start]) {
    pairs.push([start, start]);
    start++;
  }
  const [restOfA, restOfB] = [a.slice(start), b.slice(start)];
  const isSmall = restOfA.length * restOfB.length <= MAX_CELLS;
  const rest = isSmall ? tablePairs(restOfA, restOfB) : pairsAroundLandmarks(restOfA, restOfB);
  for (const [i, j] of rest) pairs.push([start + i, start + j]);
  return pairs;
}

/** A whole novel is too long for one table. It is compared piece by piece, between the paragraphs that are easy to find again. */
function pairsAroundLandmarks(a: readonly string[], b: readonly string[]): readonly Pair[] {
  const landmarks = landmarksOf(a, b);
  if (landmarks.length === 0) return [];
  const pairs: Pair[] = [];
  let [i, j] = [0, 0];
  for (const [nextI, nextJ] of [...landmarks, [a.length, b.length] as const]) {
    for (const [k, l] of commonPairs(a.slice(i, nextI), b.slice(j, nextJ))) pairs.push([i + k, j + l]);
    if (nextI < a.length) pairs.push([nextI, nextJ]);
    [i, j] = [nextI + 1, nextJ + 1];
  }
  return pairs;
}

function tablePairs(a: readonly string[], b: readonly string[]): readonly Pair[] {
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
