import { analyzeParagraph } from "./analyzeParagraph";
import type { LangIssue } from "./langIssue";
import type { LangSettings } from "./langSettings";

/** One paragraph to analyse. The caller finds its result again by the key. */
export interface LanguageItem {
  readonly key: number;
  readonly text: string;
}

export interface LanguageResult {
  readonly key: number;
  readonly issues: readonly LangIssue[];
}

/** What the background worker does, and the window's own thread where there is no worker. */
export function analyzeItems(items: readonly LanguageItem[], settings: LangSettings): LanguageResult[] {
  return items.map(({ key, text }) => ({ key, issues: analyzeParagraph(text, settings) }));
}
