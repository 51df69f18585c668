import { drawGraph, type GraphOrder } from "@marlevo/core";

addEventListener("message", ({ data: order }: MessageEvent<GraphOrder>) => postMessage(drawGraph(order)));
