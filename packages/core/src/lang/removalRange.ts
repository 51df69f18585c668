import { anyOf, BE, DETERMINER, PREPOSITION } from "./functionWords";
import { placeOf } from "./wordContext";

interface Range {
  readonly from: number;
  readonly to: number;
}

/** What to delete along with a word, so that what is left still reads well. null where the sentence needs the word. */
export function removalRange(text: string, from: number, to: number): Range | null {
  const place = placeOf(text, from, to);
  if (CARRIES_SENSE.test(text.slice(from, to)) || NEEDED.some((pattern) => pattern.test(place))) return null;
  const start = from - lengthOf(DEGREE, text.slice(0, from));
  const before = text.slice(0, start);
  const after = text.slice(to);
  const rule = RULES.find((each) => each.before.test(before) && each.after.test(after));
  return rule ? { from: start - lengthOf(rule.before, before), to: to + lengthOf(rule.after, after) } : null;
}

/** A phrase of the author's own may be «se encogió de hombros» or «nada», and «especialmente Ana» is about her alone. */
const CARRIES_SENSE = new RegExp(
  `\\p{L}(?:ó|aba|[^dt]ía|aron|ieron|aban|ían)(?!\\p{L})|^${anyOf(
    `algo nada nadie especialmente principalmente solamente únicamente precisamente exactamente igualmente`,
  )}$`,
  "iu",
);

/** Where «y» joins two actions, neither needs what stands beside it: «Cerró despacio y salió». */
const ACTION = "(?:[mts]e|les?|l[aeo]s?|nos?|\\p{L}+(?:ó|aba|ía|ron|ban|ían))(?!\\p{L})";

/** Places that must not be left empty. */
const NEEDED = [
  // —Bueno —dijo. · ¿Seguro?
  /[—–¿¡«“"(]_ ?(?:$|[^\p{L}\p{N}\s,])/u,
  /^_[.!?…]*$/u,
  // lenta y pesadamente hacia · lentamente y sin ruido · bueno y justo
  new RegExp(`(?<!\\p{L})(?:[yeou]|ni|sino) _(?! ${ACTION})`, "u"),
  new RegExp(`_ (?:[yeou]|ni) (?!${ACTION})`, "u"),
  // Estoy perfectamente.
  new RegExp(`(?<!\\p{L})${BE} _ ?(?:$|[^\\p{L}\\s])`, "u"),
  // más lentamente que antes · no precisamente · una sonrisa
  new RegExp(`(?<!\\p{L})(?:más|menos|tan|casi|no|demasiado|${DETERMINER}|${PREPOSITION}|al|del) _`, "u"),
];

/** «Caminó muy lentamente»: what only says how much goes along. */
const DEGREE = /(?<!\p{L})(?:muy|bastante) $/iu;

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
