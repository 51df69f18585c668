import { parentPort } from "node:worker_threads";
import { createSpeller } from "./speller";

/** What the speller's thread is asked. The project's words come along when they have changed. */
export type SpellQuestion = { readonly projectWords?: readonly string[] } & (
  | { readonly misspelled: readonly string[] }
  | { readonly corrections: string }
);

const speller = await createSpeller();

// Questions are answered in the order they came. A failure ends the thread, and whoever started it hears of it.
parentPort?.on("message", (question: SpellQuestion) => {
  if (question.projectWords) speller.setProjectWords(question.projectWords);
  parentPort?.postMessage(
    "misspelled" in question ? speller.misspelled(question.misspelled) : speller.corrections(question.corrections),
  );
});
