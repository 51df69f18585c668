/*
 * Draws on the worker's own thread: one drawing back for each order.
 */
import type { GraphOrder } from "@marlevo/core";
import { drawGraph } from "@marlevo/core/graphs";

addEventListener("message", ({ data: order }: MessageEvent<GraphOrder>) => postMessage(drawGraph(order)));
