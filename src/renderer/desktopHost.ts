import type { ProjectHost } from "@marlevo/ui";
import type { BridgeApi } from "../shared/bridgeApi";
import { CHANNELS, type PageCalls } from "../shared/calls";
import { createOutlineSaves } from "./createOutlineSaves";
import { createSceneSaves } from "./createSceneSaves";
import { unwrap } from "./ipcError";

/** The interface's port over the bridge. Here the back end's answers turn back into values and errors. */
export function createDesktopHost(bridge: BridgeApi): ProjectHost {
  const calls = unwrappedCalls(bridge);
  const outline = createOutlineSaves(calls);
  return {
    ...calls,
    saveManifest: outline.save,
    saveDocument: createSceneSaves(calls),
    search: calls.searchProject,
    createProject: async (title) => outline.opened(await calls.createProject(title)),
    openProjectDialog: async () => outline.opened(await calls.openProjectDialog()),
    openProject: async (path, options) =>
      outline.opened(await calls.openProject(path, options?.takeOverLock === true, options?.asOwnBook === true)),
    async runImport(path, options, onProgress) {
      const stopListening = bridge.onImportProgress(onProgress);
      try {
        return await calls.runImport(path, options);
      } finally {
        stopListening();
      }
    },
    async exportPdf(job, onProgress = () => {}) {
      const stopListening = bridge.onPdfProgress(onProgress);
      try {
        return await calls.exportPdf(job);
      } finally {
        stopListening();
      }
    },

    setContextMenuProvider: bridge.setContextMenuProvider,
    onBeforeClose: bridge.onBeforeClose,
    onStaysOpen: bridge.onStaysOpen,
    onRestored: bridge.onRestored,
    onTakenIn: bridge.onTakenIn,
    onCloudStatusChange: bridge.onCloudStatusChange,
  };
}

export type UnwrappedCalls = Omit<PageCalls, "getAppInfo">;

function unwrappedCalls(bridge: BridgeApi): UnwrappedCalls {
  const { getAppInfo: _withoutEnvelope, ...channels } = CHANNELS;
  const entries = Object.keys(channels).map((name) => {
    const call = bridge[name as keyof UnwrappedCalls] as (...args: unknown[]) => Promise<Parameters<typeof unwrap>[0]>;
    return [name, async (...args: unknown[]) => unwrap(await call(...args))];
  });
  return Object.fromEntries(entries) as UnwrappedCalls;
}
