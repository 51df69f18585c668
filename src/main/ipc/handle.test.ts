import {
  InvalidProjectError,
  type LockRecord,
  NotFoundError,
  ProjectLockedError,
  RevisionConflictError,
} from "@marlevo/core";
import { expect, test } from "vitest";
import { APP_URL } from "../../shared/appUrl";
import { fakeWindow } from "../fakeWindow.fixture";
import { appHandlers } from "./appHandlers";
import { handle } from "./handle";
import type { Handlers } from "./handlers";

function pageCalls(own: Partial<Handlers> = {}) {
  const { window, page, raise } = fakeWindow();
  handle(window, { ...appHandlers, ...own } as Handlers);
  return (channel: string, args: unknown[] = [], frameUrl = APP_URL) =>
    raise("call", { ...page, frameUrl }, channel, args);
}

test("a call answers in an envelope, only the application's data come bare", async () => {
  const call = pageCalls({ "search:query": ([query]) => [query] as never });
  expect(await call("search:query", ["faro"])).toEqual({ ok: true, value: ["faro"] });
  expect(await call("app:get-info")).toMatchObject({ name: "Tindra Dideviv", version: "0.0.1" });
});

test.each([
  ["https://example.com/", "https://example.com/"],
  ["http://marlevo.localhost/", "http://marlevo.localhost/"],
  ["", "origen desconocido"],
])("a call from another page is refused: %s", async (frameUrl, named) => {
  await expect(pageCalls()("app:get-info", [], frameUrl)).rejects.toThrow(`Llamada IPC rechazada desde ${named}`);
});

test("a channel that is none fails the call", async () => {
  await expect(pageCalls()("constructor")).rejects.toThrow("constructor");
});

const owner = { deviceName: "portátil" } as LockRecord;

test.each([
  [new ProjectLockedError(owner), { name: "ProjectLockedError", owner }],
  [new RevisionConflictError("a", 3, 4), { name: "RevisionConflictError", expectedRev: 3, actualRev: 4 }],
  [new NotFoundError("la escena", "a"), { name: "NotFoundError" }],
  [new InvalidProjectError("falta."), { name: "InvalidProjectError" }],
  [new TypeError("Revisión inválida"), { name: "Error" }],
  [
    Object.assign(new Error("ENOSPC: no space left on device, write"), { code: "ENOSPC" }),
    { name: "Error", message: "el disco está lleno" },
  ],
])("%s crosses with the facts its caller needs", async (error, facts) => {
  const call = pageCalls({
    "search:rebuild": () => {
      throw error;
    },
  });
  expect(await call("search:rebuild")).toStrictEqual({ ok: false, error: { message: error.message, ...facts } });
});
