import type { ProjectHost } from "@marlevo/ui";
import { BRIDGE_METHODS, type BridgeApi } from "../shared/bridgeApi";
import type { Calls } from "../shared/calls";
import { createSceneSaves } from "./createSceneSaves";
import { unwrap } from "./ipcError";

/** The interface's port over the bridge. Here the back end's answers turn back into values and errors. */
export function createDesktopHost(bridge: BridgeApi): ProjectHost {
  const calls = unwrappedCalls(bridge);
  return {
    ...calls,
    saveDocument: createSceneSaves(calls),
    search: calls.searchProject,
    openProject: (path, options) => calls.openProject(path, options?.takeOverLock === true),
    async runImport(path, options, onProgress) {
      const stopListening = bridge.onImportProgress(onProgress);
      try {
        return await calls.runImport(path, options);
      } finally {
        stopListening();
      }
    },

    closeProject: () => nothing(calls.closeProject()),
    keepPlace: (place) => nothing(calls.keepPlace(place)),
    setSpellWords: (words) => nothing(calls.setSpellWords(words)),
    revealFolder: (which) => nothing(calls.revealFolder(which)),
    rebuildSearchIndex: () => nothing(calls.rebuildSearchIndex()),
    cancelImport: () => nothing(calls.cancelImport()),
    cloudSendPasswordReset: (email) => nothing(calls.cloudSendPasswordReset(email)),
    cloudResendVerification: () => nothing(calls.cloudResendVerification()),

    setContextMenuProvider: bridge.setContextMenuProvider,
    onBeforeClose: bridge.onBeforeClose,
    onStaysOpen: bridge.onStaysOpen,
    onRestored: bridge.onRestored,
    onCloudStatusChange: bridge.onCloudStatusChange,
  };
}

type Methods = Omit<typeof BRIDGE_METHODS, "getAppInfo">;

export type UnwrappedCalls = {
  readonly [M in keyof Methods]: (...args: Parameters<Calls[Methods[M]]>) => Promise<ReturnType<Calls[Methods[M]]>>;
};

function unwrappedCalls(bridge: BridgeApi): UnwrappedCalls {
  const { getAppInfo: _withoutEnvelope, ...methods } = BRIDGE_METHODS;
  const entries = Object.keys(methods).map((name) => {
    const call = bridge[name as keyof Methods] as (...args: unknown[]) => Promise<Parameters<typeof unwrap>[0]>;
    return [name, async (...args: unknown[]) => unwrap(await call(...args))];
  });
  return Object.fromEntries(entries) as UnwrappedCalls;
}

async function nothing(answer: Promise<null>): Promise<void> {
  await answer;
}
