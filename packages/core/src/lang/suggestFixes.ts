import { ADVERBS } from "./adverbAlternatives";
import { gerundToImperfect } from "./gerundToImperfect";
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
      const synonyms = synonymsOf(word);
      return synonyms.length > 0 ? synonyms.map(replace) : [hint("repeatedNone")];
    }
    case "adverb": {
      const alternatives = ADVERBS.get(word.toLowerCase());
      const inCase = (text: string) => (isCapitalised(word) ? capitalise(text) : text);
      return [...(alternatives?.map((text) => replace(inCase(text))) ?? [hint("adverb")]), remove];
    }
    case "gerund": {
      const imperfect = gerundToImperfect(word);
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

function hint(key: LangHint): LangFix {
  return { action: "hint", key };
}

function opensQuote(text: string, at: number): boolean {
  const before = text.charAt(at - 1);
  // A line break and a note marker look alike here; only what follows tells whether a phrase begins.
  if (before === "\uFFFC") return /[\p{L}\p{N}¿¡]/u.test(text.charAt(at + 1));
  return before === "" || /[\s([—–¿¡]/.test(before);
}
