import { parentPort, workerData } from "node:worker_threads";
import { buildDocx, buildEpub, buildGlossaryDocx } from "@marlevo/core/books";
import type { BookBuilders, BookOrder } from "./bookBuilders";

const BUILDERS: Readonly<Record<keyof BookBuilders, (...args: never[]) => Promise<unknown>>> = {
  buildDocx,
  buildEpub,
  buildGlossaryDocx,
};

const { builder, args } = workerData as BookOrder;
parentPort?.postMessage(await BUILDERS[builder](...(args as never[])));
