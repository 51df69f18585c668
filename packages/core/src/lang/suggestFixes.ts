import { gerundToImperfect, happensMeanwhile } from "./gerundToImperfect";
import type { LangFix, LangHint, LangIssue } from "./langIssue";
import { removalRange } from "./removalRange";
import { synonymsOf } from "./synonymsOf";

/** What the author can do about an issue, in the order of the menu. Takes the paragraph in which it was found. */
export function suggestFixes({ kind, from, to }: LangIssue, paragraph: string): LangFix[] {
  const word = paragraph.slice(from, to);
  const replace = (text: string): LangFix => ({ action: "replace", from, to, text });
  const synonyms = () => synonymsOf(paragraph, from, to).map(replace);
  const removal = (): LangFix[] => {
    const range = removalRange(paragraph, from, to);
    return range ? [{ action: "remove", ...range, word }] : [];
  };

  switch (kind) {
    case "repeated":
      return orHint(synonyms(), "repeatedNone");
    case "adverb":
      return [...orHint(synonyms(), "adverb"), ...removal()];
    case "gerund": {
      const imperfect = happensMeanwhile(paragraph, from, to) ? gerundToImperfect(word) : null;
      return [...(imperfect ? [replace(imperfect)] : []), hint("gerund")];
    }
    case "longSentence":
    case "queChain":
      return [hint(kind)];
    case "custom":
      return [...removal(), hint("custom")];
    case "dialogue":
      return [replace("—")];
    case "quotes":
      return [replace(opensQuote(paragraph, from) ? "«" : "»")];
  }
}

function orHint(fixes: LangFix[], key: LangHint): LangFix[] {
  return fixes.length > 0 ? fixes : [hint(key)];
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
