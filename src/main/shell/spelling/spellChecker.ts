import { Worker } from "node:worker_threads";
import type { SpellDictionary } from "../shell";
import type { SpellQuestion } from "./spellWorker";

/** Spelling as the back end knows it. Its thread starts with the first question, so it never delays the window. */
export interface SpellChecker extends SpellDictionary {
  /** Those of the words that are misspelt. */
  misspelled(words: readonly string[]): Promise<readonly string[]>;
  /** Up to five words that may take its place, the likeliest first. null: it is well spelt. */
  corrections(word: string): Promise<readonly string[] | null>;
  /** The project's words changed, so earlier answers no longer hold. */
  onWordsChanged(listener: () => void): void;
  close(): Promise<void>;
}

export function createSpellChecker(): SpellChecker {
  const projectWords = new Set<string>();
  const corrections = new Map<string, Promise<readonly string[] | null>>();
  const listeners: (() => void)[] = [];
  let thread: SpellThread | null = null;
  let isThreadUpToDate = false;
  let isChangeAnnounced = true;

  async function ask(question: SpellQuestion): Promise<readonly string[] | null> {
    thread ??= startThread(() => {
      thread = null;
      isThreadUpToDate = false;
    });
    const answer = thread.ask(isThreadUpToDate ? question : { ...question, projectWords: [...projectWords] });
    isThreadUpToDate = true;
    return answer;
  }

  function wordsChanged(): void {
    isThreadUpToDate = false;
    corrections.clear();
    if (!isChangeAnnounced) return;
    // Words come one by one, thousands when a project opens: one announcement is enough.
    isChangeAnnounced = false;
    queueMicrotask(() => {
      isChangeAnnounced = true;
      for (const listener of listeners) listener();
    });
  }

  return {
    add(word) {
      projectWords.add(word);
      wordsChanged();
    },
    remove(word) {
      projectWords.delete(word);
      wordsChanged();
    },
    misspelled: async (words) => (await ask({ misspelled: words })) ?? [],
    corrections(word) {
      const known = corrections.get(word) ?? ask({ corrections: word });
      corrections.set(word, known);
      known.catch(() => corrections.delete(word));
      return known;
    },
    onWordsChanged: (listener) => void listeners.push(listener),
    close: async () => void (await thread?.stop()),
  };
}

interface SpellThread {
  ask(question: SpellQuestion): Promise<readonly string[] | null>;
  stop(): Promise<unknown>;
}

function startThread(onEnd: () => void): SpellThread {
  const worker = new Worker(new URL("./spellWorker.js", import.meta.url));
  const waiting: { resolve(words: readonly string[] | null): void; reject(reason: unknown): void }[] = [];
  let reason: unknown = new Error("El corrector ortográfico se detuvo.");

  worker.on("message", (words) => waiting.shift()?.resolve(words));
  worker.on("error", (error) => {
    reason = error; // its end follows
  });
  worker.on("exit", () => {
    onEnd();
    for (const { reject } of waiting) reject(reason);
  });
  worker.unref(); // it never keeps the application running

  return {
    ask: (question) =>
      new Promise((resolve, reject) => {
        waiting.push({ resolve, reject });
        worker.postMessage(question);
      }),
    stop: () => worker.terminate(),
  };
}
