import { analyzeItems, type LangSettings, type LanguageItem, type LanguageResult } from "@marlevo/core";
import type { LanguageReply, LanguageRequest } from "./languageWorker";

export interface LanguageService {
  /** Never fails. Paragraphs that the worker took down with it are missing from the answer. */
  analyze(items: readonly LanguageItem[], settings: LangSettings): Promise<readonly LanguageResult[]>;
  destroy(): void;
}

/** Looks for style issues on a thread of its own, so that typing never waits. Without a worker it does so on this one. */
export function createLanguageService(onWorkerLost: () => void): LanguageService {
  const pending = new Map<number, (results: readonly LanguageResult[]) => void>();
  let worker = startWorker();
  let nextId = 1;

  worker?.addEventListener("message", ({ data: { id, results } }: MessageEvent<LanguageReply>) => {
    pending.get(id)?.(results);
    pending.delete(id);
  });
  worker?.addEventListener("error", () => {
    stop();
    onWorkerLost();
  });

  function stop(): void {
    worker?.terminate();
    worker = null;
    for (const resolve of pending.values()) resolve([]);
    pending.clear();
  }

  return {
    async analyze(items, settings) {
      if (!worker) return analyzeItems(items, settings);
      const request: LanguageRequest = { id: nextId++, items, settings };
      worker.postMessage(request);
      return new Promise((resolve) => pending.set(request.id, resolve));
    },
    destroy: stop,
  };
}

function startWorker(): Worker | null {
  try {
    return new Worker(new URL("./languageWorker.ts", import.meta.url), { type: "module" });
  } catch {
    return null;
  }
}
