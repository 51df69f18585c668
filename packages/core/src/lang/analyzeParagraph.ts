import { adverbs } from "./adverbs";
import { customPhrases } from "./customPhrases";
import { gerunds } from "./gerunds";
import type { LangIssue } from "./langIssue";
import type { LangSettings } from "./langSettings";
import { dialogueSpacing, straightQuotes } from "./punctuation";
import { repeated } from "./repeated";
import { longSentences, queChains } from "./sentenceChecks";
import { sentences, tokenize } from "./tokenize";

/** The style issues of one paragraph, in reading order. */
export function analyzeParagraph(text: string, settings: LangSettings): LangIssue[] {
  if (!text.trim()) return [];
  const { enabled } = settings;
  const tokens = tokenize(text);
  const spans = enabled.longSentence || enabled.queChain ? sentences(text, tokens) : [];
  return [
    ...(enabled.repeated ? repeated(tokens, settings.repeatWindow) : []),
    ...(enabled.adverb ? adverbs(tokens) : []),
    ...(enabled.gerund ? gerunds(tokens) : []),
    ...(enabled.longSentence ? longSentences(spans, settings.maxSentenceWords) : []),
    ...(enabled.queChain ? queChains(spans) : []),
    ...(enabled.custom ? customPhrases(text, settings.customPhrases) : []),
    ...(enabled.dialogue ? dialogueSpacing(text) : []),
    ...(enabled.quotes ? straightQuotes(text) : []),
  ].sort((a, b) => a.from - b.from || a.to - b.to);
}
