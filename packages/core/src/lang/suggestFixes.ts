import { adverbAlternatives } from "./adverbAlternatives";
import { gerundToImperfect, standsAlone } from "./gerundToImperfect";
import type { LangFix, LangHint, LangIssue } from "./langIssue";
import { removalRange } from "./removalRange";
import { capitalise, synonymsOf } from "./synonymsOf";
import { isCapitalised } from "./tokenize";

/** What the author can do about an issue, in the order of the menu. Takes the paragraph in which it was found. */
export function suggestFixes({ kind, from, to }: LangIssue, paragraph: string): LangFix[] {
  const word = paragraph.slice(from, to);
  const replace = (text: string): LangFix => ({ action: "replace", from, to, text });
  const remove: LangFix = { action: "remove", ...removalRange(paragraph, from, to), word };

  switch (kind) {
    case "repeated": {
      const synonyms = hasAnotherSense(word, paragraph.slice(0, from), paragraph.slice(to)) ? [] : synonymsOf(word);
      return synonyms.length > 0 ? synonyms.map(replace) : [hint("repeatedNone")];
    }
    case "adverb": {
      const inCase = (text: string) => (isCapitalised(word) ? capitalise(text) : text);
      const alternatives = adverbAlternatives(word, paragraph.slice(0, from)).map((text) => replace(inCase(text)));
      return [...(alternatives.length > 0 ? alternatives : [hint("adverb")]), remove];
    }
    case "gerund": {
      const imperfect = standsAlone(paragraph, from, to) ? gerundToImperfect(word) : null;
      return [...(imperfect ? [replace(imperfect)] : []), hint("gerund")];
    }
    case "longSentence":
    case "queChain":
      return [hint(kind)];
    case "custom":
      return [remove, hint("custom")];
    case "dialogue":
      return [replace("—")];
    case "quotes":
      return [replace(opensQuote(paragraph, from) ? "«" : "»")];
  }
}

/** «Volvió a mirar», «dejó que hablara», «se volvió»: there the verb means something that its synonyms don't. */
function hasAnotherSense(word: string, before: string, after: string): boolean {
  const helpsVerb = /^ (?:que|(?:a|de) \p{L}+[aeií]r(?:[mst]e|l[aeo]s?|n?os)*)(?!\p{L})/u.test(after);
  const hasPronoun = /(?<!\p{L})(?:se|me|te|nos) $/iu.test(before);
  return (
    (helpsVerb && /^(?:volv|lleg|dej|pon|pas)/i.test(word)) || (hasPronoun && /^(?:volv|llam|llev|pas|tom)/i.test(word))
  );
}

function hint(key: LangHint): LangFix {
  return { action: "hint", key };
}

function opensQuote(text: string, at: number): boolean {
  const before = text.charAt(at - 1);
  // A line break and a note marker look alike here; only what follows tells whether a phrase begins.
  if (before === "\uFFFC") return /[\p{L}\p{N}¿¡]/u.test(text.charAt(at + 1));
  return before === "" || /[\s([—–¿¡]/.test(before);
}
