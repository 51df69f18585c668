import type { LangIssue } from "./langIssue";
import type { SentenceSpan } from "./tokenize";

/** Sentences of more than `max` words, without their closing mark. */
export function longSentences(sentences: readonly SentenceSpan[], max: number): LangIssue[] {
  return sentences
    .filter(({ tokens }) => tokens.length > max)
    .map(({ from, to, tokens }) => ({ kind: "longSentence", from, to, detail: String(tokens.length) }));
}

/** Every «que» of a sentence that has three or more. */
export function queChains(sentences: readonly SentenceSpan[]): LangIssue[] {
  return sentences.flatMap(({ tokens }) => {
    const ques = tokens.filter(({ folded }) => folded === "que");
    if (ques.length < 3) return [];
    return ques.map(({ from, to }): LangIssue => ({ kind: "queChain", from, to, detail: String(ques.length) }));
  });
}
