/*
 * Plays the back end against the real link and the real API: what the page sends is caught as
 * parsed messages, and what it should hear is fed to receive as JSON. The clock is fake, so the
 * two minutes of a menu pass at once. Each test makes its own connection and shares no listeners
 * with the others.
 */
import type { ContextMenuProvider, ContextMenuRequest } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApi } from "./createApi";
import { openLink } from "./link";

beforeEach(() => {
  vi.useFakeTimers();
  // Failing providers and handlers are reported here on purpose; the stub keeps those expected
  // errors quiet.
  vi.stubGlobal("reportError", () => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** The bridge's object with what it sends out, and a way to play the back end. */
function connected() {
  const sent: { channel: string; payload?: unknown }[] = [];
  const { link, receive } = openLink((text) => sent.push(JSON.parse(text)));
  const raise = async (channel: string, payload: unknown = null) => {
    receive(JSON.stringify({ type: "event", channel, payload }));
    // Advancing by nothing still lets pending promises run, so async handlers have replied when
    // raise returns.
    await vi.advanceTimersByTimeAsync(0);
  };
  return { api: createApi(link), sent, raise };
}

const request = (requestId: string): ContextMenuRequest => ({
  requestId,
  x: 0,
  y: 0,
  selectionText: "",
  isEditable: true,
  misspelledWord: "",
});

test("the menu's items run as often as chosen, for two minutes", async () => {
  const { api, sent, raise } = connected();
  const run = vi.fn();
  api.setContextMenuProvider(() => ({ items: [{ id: "glosario", label: "Al glosario" }], run }));
  await raise("menu:request", request("menu-1"));
  expect(sent).toMatchObject([
    { channel: "menu:reply", payload: { requestId: "menu-1", items: [{ id: "glosario", label: "Al glosario" }] } },
  ]);
  const choose = (requestId: string) => raise("menu:action", { requestId, id: "glosario" });
  await choose("menu-1");
  await choose("menu-1");
  // Nobody asked for menu-2, so no runner is kept under that number and the choice does nothing.
  await choose("menu-2");
  expect(run.mock.calls).toEqual([["glosario"], ["glosario"]]);
  // The life counts from the request, not from the last choice.
  await vi.advanceTimersByTimeAsync(120_000);
  await choose("menu-1");
  expect(run).toHaveBeenCalledTimes(2);
});

// The first fails inside the call and the second in its promise, and both become null. The third
// gets through as undefined, and the reply falls back to an empty list.
test.each<[string, ContextMenuProvider]>([
  ["throws", () => JSON.parse("{")],
  ["fails later", () => Promise.reject(new Error())],
  ["answers nothing", () => undefined as never],
])("a provider that %s costs only its own items", async (_what, provider) => {
  const { api, sent, raise } = connected();
  api.setContextMenuProvider(provider);
  await raise("menu:request", request("menu-1"));
  expect(sent).toMatchObject([{ channel: "menu:reply", payload: { requestId: "menu-1", items: [] } }]);
});

test("before closing each handler answers for itself, a failed one with «unsaved»", async () => {
  const { api, sent, raise } = connected();
  api.onBeforeClose(async () => "saved");
  api.onBeforeClose(() => Promise.reject(new Error("El disco está lleno")));
  await raise("app:before-close");
  // Sorted because the handlers answer independently and their order is no part of the promise.
  expect(sent.map(({ payload }) => payload).sort()).toEqual(["saved", "unsaved"]);
});

test("a subscription ends alone, even when the same handler is attached twice", async () => {
  const { api, raise } = connected();
  const handler = vi.fn();
  const stop = api.onCloudStatusChange(handler);
  // The second subscription has a listener of its own, so stopping the first leaves exactly one
  // call.
  api.onCloudStatusChange(handler);
  stop();
  await raise("cloud:status-changed", { signedIn: false });
  expect(handler.mock.calls).toEqual([[{ signedIn: false }]]);
});
