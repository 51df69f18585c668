import { reasonOf, type SyncBlockedItem, type SyncSummary } from "@marlevo/core";
import { LostConnectionError } from "./cloudHttp";
import type { SyncProgress } from "./runProjectSync";

/** What is known of a project's sync. How it stands follows from that. */
export interface SyncFacts {
  readonly lastSyncedAt: string | null;
  /** Saves that no run has taken along yet. */
  readonly pendingCount: number;
  readonly conflictCount: number;
  /** While a run is under way. */
  readonly progress?: string;
  /** What the last run could not do. */
  readonly trouble?: SyncTrouble;
}

type SyncTrouble = Pick<SyncSummary, "message"> & {
  readonly state: Extract<SyncSummary["state"], "idle" | "quota-exceeded" | "offline" | "error">;
};

export const NOTHING_SYNCED: SyncFacts = { lastSyncedAt: null, pendingCount: 0, conflictCount: 0 };

export function summaryOf({ progress, trouble, ...facts }: SyncFacts, isEnabled: boolean): SyncSummary {
  if (!isEnabled) return { state: "disabled", ...NOTHING_SYNCED };
  if (progress !== undefined) return { state: "syncing", ...facts, message: progress };
  return { ...facts, ...trouble, state: facts.conflictCount > 0 ? "conflict" : (trouble?.state ?? "idle") };
}

export function progressMessage({ phase, completed, total }: SyncProgress): string {
  if (phase === "sync") return `Sincronizando ${completed}/${total}…`;
  return phase === "scan" ? "Analizando proyecto…" : "Guardando resumen…";
}

/** Nothing when everything got through. */
export function troubleWith(blocked: readonly SyncBlockedItem[]): SyncTrouble | undefined {
  if (blocked.length === 0) return undefined;
  const isFull = blocked.some(({ reason }) => reason === "quota-exceeded" || reason === "project-limit-reached");
  const isIncoming = ({ reason }: SyncBlockedItem) => reason === "not-received";
  const outgoing = blocked.filter((item) => !isIncoming(item));
  const message = [told(outgoing, "subir"), told(blocked.filter(isIncoming), "descargar")].filter(Boolean).join(" · ");
  return { state: isFull ? "quota-exceeded" : "idle", message };
}

export function failureOf(error: unknown): SyncTrouble {
  if (error instanceof LostConnectionError) {
    return { state: "offline", message: "Sin conexión. Tus cambios siguen guardados en disco." };
  }
  const reason = reasonOf(error);
  const isOfSystem = error instanceof Error && error.message !== reason;
  const failure = "No se pudo sincronizar con la nube";
  return { state: "error", message: isOfSystem ? `${failure}: ${reason}.` : reason || `${failure}.` };
}

function told(items: readonly SyncBlockedItem[], action: string): string {
  const count = items.length;
  if (count === 0) return "";
  const paths = items.slice(0, 3).map(({ relPath }) => relPath);
  const [files, could] = count === 1 ? ["archivo", "pudo"] : ["archivos", "pudieron"];
  return `${count} ${files} no se ${could} ${action} (el resto está al día): ${paths.join(", ")}${count > 3 ? "…" : ""}`;
}
