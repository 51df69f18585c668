/** What to delete along with a word, so that the spaces and the punctuation left behind still fit. */
export function removalRange(text: string, from: number, to: number): { readonly from: number; readonly to: number } {
  const start = from - lengthOf(DEGREE, text.slice(0, from));
  const before = text.slice(0, start);
  const after = text.slice(to);
  const rule = RULES.find((each) => each.before.test(before) && each.after.test(after));
  if (!rule) return { from: start, to };
  return { from: start - lengthOf(rule.before, before), to: to + lengthOf(rule.after, after) };
}

/** «Caminó muy lentamente»: what only says how much goes along. */
const DEGREE = /(?<!\p{L})(?:muy|tan|bastante|demasiado) $/iu;

/** What each pattern matches goes with the word; what it only looks at stays. The first rule that fits holds. */
const RULES = [
  // Salió y, luego, volvió.
  { before: /(?<=(?<!\p{L})(?:y|e|o|u|ni|que|pero|porque|si)), $/iu, after: /^,(?= )/ },
  // Lentamente, salió. · Abrió, lentamente, la puerta.
  { before: /(?<![\p{L}\p{N}] ?)$/u, after: /^, ?/ },
  // La puerta se abrió. Lentamente.
  { before: /(?<=[.!?…]) $/, after: /^[.!?…]+/ },
  { before: /^$/, after: /^[.!?…]+ ?/ },
  // Caminó lentamente hacia la puerta. · ¿Realmente lo crees? · —Luego salió.
  { before: /(?<=^|[\s\uFFFC¿¡«“"([—–])$/, after: /^ / },
  // Salió lentamente. · Salió, lentamente. · —dijo lentamente—
  { before: /,? $/, after: /^(?=[.,;:!?…)»”"—–])/ },
];

function lengthOf(pattern: RegExp, text: string): number {
  return pattern.exec(text)?.[0].length ?? 0;
}
