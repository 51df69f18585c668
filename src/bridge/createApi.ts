/*
 * Builds the page's object from two halves: methods that become calls over the link, and
 * subscriptions that listen to its events. Closing and menus also reply with a notice once the
 * page's handler has settled. A handler that fails is reported and replaced by a fallback, so the
 * back end still gets its reply.
 */
import type { ContextMenuAnswer } from "@marlevo/core";
import type { BridgeApi } from "../shared/bridgeApi";
import { CHANNELS } from "../shared/calls";
import type { Link } from "./link";

/** A menu left open for longer no longer runs anything. */
const MENU_LIFE_MS = 120_000;

/** The one object that the page may use. It adds nothing: what the page says goes out, what comes back goes in. */
export function createApi(link: Link): BridgeApi {
  // Each name in CHANNELS becomes a method that sends its arguments as one list, so a new plain
  // call needs no code here.
  const calls = Object.entries(CHANNELS).map(([method, channel]) => [
    method,
    (...args: unknown[]) => link.call(channel, args),
  ]);
  const subscriptions: Pick<
    BridgeApi,
    | "onImportProgress"
    | "onPdfProgress"
    | "onRestored"
    | "onTakenIn"
    | "onBeforeClose"
    | "onStaysOpen"
    | "onCloudStatusChange"
    | "setContextMenuProvider"
  > = {
    onImportProgress: (handler) => link.on("import:progress", (progress) => handler(progress)),
    onPdfProgress: (handler) => link.on("export:pdf-progress", (progress) => handler(progress)),
    onRestored: (handler) => link.on("project:restored", (damaged) => handler(damaged)),
    onTakenIn: (handler) => link.on("project:taken-in", (relPaths) => handler(relPaths)),
    onCloudStatusChange: (handler) => link.on("cloud:status-changed", (status) => handler(status)),
    onBeforeClose: (handler) =>
      link.on("app:before-close", async () => {
        // Every handler sends its own reply, so two handlers mean two notices.
        link.notify("app:close-ready", await settle(handler, "unsaved"));
      }),
    onStaysOpen: (handler) => link.on("app:stays-open", () => handler()),
    setContextMenuProvider(provider) {
      const runners = new Map<string, ContextMenuAnswer["run"]>();
      const stopAnswering = link.on("menu:request", async (request) => {
        const { requestId } = request;
        const answer = await settle(() => provider(request), null);
        if (answer) {
          // Kept before the reply goes out, so a choice can't arrive ahead of its runner.
          runners.set(requestId, answer.run);
          setTimeout(() => runners.delete(requestId), MENU_LIFE_MS);
        }
        link.notify("menu:reply", { requestId, items: answer?.items ?? [] });
      });
      // An expired or unknown request finds no runner and is passed over.
      const stopRunning = link.on("menu:action", ({ requestId, id }) => runners.get(requestId)?.(id));
      return () => {
        stopAnswering();
        stopRunning();
      };
    },
  };
  return Object.freeze({ ...Object.fromEntries(calls), ...subscriptions }) as BridgeApi;
}

async function settle<T, F>(run: () => T | Promise<T>, otherwise: F): Promise<T | F> {
  try {
    // Without this await a rejected promise would leave the function before the catch could see
    // it.
    return await run();
  } catch (error) {
    reportError(error);
    return otherwise;
  }
}
