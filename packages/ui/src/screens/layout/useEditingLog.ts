import { useEffect } from "react";

/** Notes what happens to a text that is written on the pages. The back end keeps these lines, so a lost sentence can be traced. */
export function logEditing(event: string): void {
  console.info(`[edicion] ${event}`);
}

/** Also what goes wrong anywhere in the window meanwhile. */
export function useEditingLog(): void {
  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    window.addEventListener("error", ({ message }) => logEditing(`error: ${message}`), { signal });
    window.addEventListener("unhandledrejection", ({ reason }) => logEditing(`promesa rechazada: ${textOf(reason)}`), {
      signal,
    });
    return () => listening.abort();
  }, []);
}

function textOf(reason: unknown): string {
  return reason instanceof Error ? reason.message : String(reason);
}
