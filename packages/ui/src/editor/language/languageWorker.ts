/*
 * Analyzes the items of each request on the worker's thread and posts the results back under the
 * request's id, by which the service finds the promise that waits for them.
 */
import type { LangSettings, LanguageItem, LanguageResult } from "@marlevo/core";
import { analyzeItems } from "@marlevo/core/language";

export interface LanguageRequest {
  readonly id: number;
  readonly items: readonly LanguageItem[];
  readonly settings: LangSettings;
}

export interface LanguageReply {
  /** That of the request. */
  readonly id: number;
  readonly results: readonly LanguageResult[];
}

addEventListener("message", ({ data: { id, items, settings } }: MessageEvent<LanguageRequest>) => {
  postMessage({ id, results: analyzeItems(items, settings) } satisfies LanguageReply);
});
