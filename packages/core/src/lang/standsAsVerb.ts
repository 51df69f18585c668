import { DETERMINER, HAVE, INFINITIVE, PREPOSITION } from "./functionWords";
import type { SynonymEntry } from "./synonyms";
import type { VerbFormMatch } from "./verbForm";

/** Whether a verb means there what its synonyms mean: not in «volvió a mirar», «se levantó» or «el uso de». */
export function standsAsVerb(place: string, { isReflexive, takesVerb }: SynonymEntry, form?: VerbFormMatch): boolean {
  const isPersonal = form !== undefined && form.tense !== "gerund" && form.tense !== "participle";
  const pronoun = isPersonal ? OWN_PRONOUNS[form.index] : ANY_PRONOUN;
  return (
    (takesVerb || !LEADS_TO_VERB.test(place)) &&
    (isReflexive || !pronoun?.test(place)) &&
    (form?.tense !== "participle" || AFTER_HAVE.test(place)) &&
    (form?.tense !== "present" || !AFTER_ARTICLE.test(place))
  );
}

const LEADS_TO_VERB = new RegExp(`_ (?:(?:a|de|por) )?${INFINITIVE}(?!\\p{L})`, "u");
const AFTER_HAVE = new RegExp(`(?<!\\p{L})${HAVE} _`, "u");
const AFTER_ARTICLE = new RegExp(`(?<!\\p{L})(?:${DETERMINER}|${PREPOSITION}|al|del) _`, "u");

/** The pronoun that makes the verb reflexive, for each person from «yo» to «ellos». */
const OWN_PRONOUNS = ["[ms]e", "[ts]e", "se", "nos|se", "os|se", "se"].map(
  (own) => new RegExp(`(?<!\\p{L})(?:${own})(?: (?:[mt]e|n?os|l[aeo]s?))* _`, "u"),
);

/** An infinitive and its like may stand apart from theirs: «se puso a mirar». */
const ANY_PRONOUN = /(?<!\p{L})(?:[mts]e|n?os)(?: \p{L}+){0,2} _/u;
