import { expect, test, vi } from "vitest";
import type { BridgeApi } from "../shared/bridgeApi";
import { createDesktopHost } from "./desktopHost";

/** A bridge whose every call gives the same answer. */
function hostOver(answer: unknown) {
  const asked: unknown[][] = [];
  const stopListening = vi.fn();
  const bridge = new Proxy({} as BridgeApi, {
    get: (_, name) =>
      name === "onImportProgress"
        ? () => stopListening
        : async (...args: unknown[]) => {
            asked.push([name, ...args]);
            return answer;
          },
  });
  return { host: createDesktopHost(bridge), asked, stopListening };
}

const owner = { deviceName: "portátil" };

test.each([
  [{ name: "RevisionConflictError", message: "Conflicto", expectedRev: 3, actualRev: 4 }],
  [{ name: "ProjectLockedError", message: "Abierto en otro equipo", owner }],
])("a failure of the back end arrives with its name and facts: %o", async (error) => {
  const { host } = hostOver({ ok: false, error });
  const failure = await host.closeProject().catch((caught: unknown) => caught);
  expect(failure).toBeInstanceOf(Error);
  expect({ ...(failure as object), message: (failure as Error).message }).toEqual(error);
});

test("a lock is taken over only when the author said so", async () => {
  const { host, asked } = hostOver({ ok: true, value: null });
  await host.openProject("/faro");
  await host.openProject("/faro", { takeOverLock: true });
  await host.search("faro");
  expect(asked).toEqual([
    ["openProject", "/faro", false, false],
    ["openProject", "/faro", true, false],
    ["searchProject", "faro"],
  ]);
});

test("a failed import no longer listens to progress", async () => {
  const { host, stopListening } = hostOver({ ok: false, error: { name: "Error", message: "Disco lleno" } });
  await expect(host.runImport("/textos", {}, () => {})).rejects.toThrow("Disco lleno");
  expect(stopListening).toHaveBeenCalledOnce();
});
