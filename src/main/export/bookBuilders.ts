import { once } from "node:events";
import { Worker } from "node:worker_threads";

export type BookBuilders = typeof import("@marlevo/core/books");

/** What a thread is started with. */
export interface BookOrder {
  readonly builder: keyof BookBuilders;
  readonly args: readonly unknown[];
}

/** Builds each book in a thread of its own: a whole novel takes a second, and the author's saves must not wait for it. */
export const bookBuilders: BookBuilders = {
  buildDocx: (...args) => inThread("buildDocx", args),
  buildEpub: (...args) => inThread("buildEpub", args),
  buildGlossaryDocx: (...args) => inThread("buildGlossaryDocx", args),
};

async function inThread<T>(builder: BookOrder["builder"], args: readonly unknown[]): Promise<T> {
  const order: BookOrder = { builder, args };
  const thread = new Worker(new URL("./bookWorker.js", import.meta.url), { workerData: order });
  const [built] = await once(thread, "message"); // fails when the thread does
  return built;
}
