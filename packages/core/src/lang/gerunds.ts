import type { LangIssue } from "./langIssue";
import { isCapitalised, type WordToken } from "./tokenize";

/** Gerunds; a capitalised word may be a name («Fernando»). */
export function gerunds(tokens: readonly WordToken[]): LangIssue[] {
  return tokens
    .filter(({ word, folded }) => !isCapitalised(word) && folded.length >= 7 && isGerund(folded))
    .map(({ from, to, word }) => ({ kind: "gerund", from, to, detail: word }));
}

function isGerund(folded: string): boolean {
  return /(?:ando|iendo|yendo)$/.test(folded) && !NO_GERUNDS.has(folded);
}

/** «No entiendo», «un comando»: the first person of some verbs, and a few nouns. */
const NO_GERUNDS = new Set(
  `entiendo sobreentiendo sobrentiendo malentiendo desentiendo atiendo desatiendo extiendo enciendo defiendo desciendo
  asciendo trasciendo condesciendo recomiendo encomiendo enmiendo remiendo arriendo meriendo contiendo distiendo
  demando desmando expando agrando ablando comando contrabando nefando`.split(/\s+/),
);
