import { once } from "node:events";
import { Worker } from "node:worker_threads";
import { ImportError, type ManuscriptReader } from "@marlevo/core";
import type { ManuscriptAnswer, ManuscriptQuestion } from "./manuscriptWorker";

/** The largest saga takes some seconds. Only a file that was made for it takes longer. */
const LONGEST_MS = 60_000;
const MOST_MEMORY_MB = 3000;

/** Reads manuscripts in a thread of its own, so that no save waits for them, and no file can bring the application down. */
export function createManuscriptReader(): ManuscriptReader {
  let thread: Worker | null = null;
  let lastTurn: Promise<unknown> = Promise.resolve();

  function startThread(): Worker {
    const started = new Worker(new URL("./manuscriptWorker.js", import.meta.url), {
      resourceLimits: { maxOldGenerationSizeMb: MOST_MEMORY_MB },
    });
    started.on("error", () => {}); // whoever waits for an answer hears of it; without a listener it would end the application
    started.on("exit", () => {
      if (thread === started) thread = null;
    });
    return started;
  }

  async function close(): Promise<void> {
    const closing = thread;
    thread = null;
    await closing?.terminate();
  }

  const parse: ManuscriptReader["parse"] = async (file, options, signal) => {
    signal?.throwIfAborted();
    thread ??= startThread();
    const ends = [AbortSignal.timeout(LONGEST_MS), ...(signal ? [signal] : [])];
    const question: ManuscriptQuestion = { file, options };
    thread.postMessage(question);
    const [answer] = (await once(thread, "message", { signal: AbortSignal.any(ends) }).catch(async () => {
      await close(); // it is still busy with that file, or gone
      signal?.throwIfAborted();
      throw new ImportError("corrupt", "El archivo está dañado o es demasiado complicado para leerlo.");
    })) as [ManuscriptAnswer];
    if ("manuscript" in answer) return answer.manuscript;
    throw new ImportError(answer.code, answer.message, answer.warnings);
  };

  return {
    /** The thread reads one file at a time. */
    parse(...question) {
      const turn = lastTurn.then(() => parse(...question));
      lastTurn = turn.catch(() => {});
      return turn;
    },
    close,
  };
}
