import type { CloudHost, CloudStatus } from "@marlevo/core";
import { create } from "zustand";
import type { ProjectHost } from "../host/projectHost";
import { useController } from "./useProject";

interface CloudState {
  /** null before the host has answered, and for good when it has no cloud. */
  readonly status: CloudStatus | null;
  setStatus(status: CloudStatus | null): void;
}

export const useCloudStore = create<CloudState>()((set) => ({
  status: null,
  setStatus: (status) => set({ status }),
}));

/** Keeps the status current until the result is called. */
export function attachCloudHost(host: ProjectHost): () => void {
  const { setStatus } = useCloudStore.getState();
  setStatus(null);
  let isLive = true;
  const take = (status: CloudStatus) => isLive && setStatus(status);
  host.cloudStatus?.().then(take, () => {}); // the next event tells it
  const stopListening = host.onCloudStatusChange?.(take);
  const look = () => void host.cloudLookForNews?.().catch(() => {}); // the status tells what is wrong
  window.addEventListener("focus", look);
  return () => {
    isLive = false;
    stopListening?.();
    window.removeEventListener("focus", look);
  };
}

/** null in a window that has no cloud. */
export function useCloudHost(): CloudHost | null {
  const { host } = useController();
  return hasCloud(host) ? host : null;
}

function hasCloud(host: ProjectHost): host is ProjectHost & CloudHost {
  return host.cloudStatus !== undefined;
}
