import { drawGraph, type GraphDrawing, type GraphOrder } from "@marlevo/core";

export interface GraphArtist {
  readonly draw: (order: GraphOrder) => void;
  readonly destroy: () => void;
}

/** Draws on a thread of its own. Of the orders that come meanwhile only the last counts. Without a worker it draws on this one. */
export function createGraphArtist(onDrawn: (drawing: GraphDrawing) => void): GraphArtist {
  let worker = startWorker();
  let current: GraphOrder | undefined;
  let next: GraphOrder | undefined;

  function draw(order: GraphOrder): void {
    if (!worker) onDrawn(drawGraph(order));
    else if (current) next = order;
    else {
      current = order;
      worker.postMessage(order);
    }
  }

  function goOn(order: GraphOrder | undefined): void {
    [current, next] = [undefined, undefined];
    if (order) draw(order);
  }

  worker?.addEventListener("message", ({ data }: MessageEvent<GraphDrawing>) => {
    onDrawn(data);
    goOn(next);
  });
  worker?.addEventListener("error", () => {
    worker?.terminate();
    worker = null;
    goOn(next ?? current);
  });
  return { draw, destroy: () => worker?.terminate() };
}

function startWorker(): Worker | null {
  try {
    return new Worker(new URL("./graphWorker.ts", import.meta.url), { type: "module" });
  } catch {
    return null;
  }
}
