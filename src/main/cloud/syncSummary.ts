import { failureWithReason, namesOfRecords, type SyncBlockedItem, type SyncSummary } from "@marlevo/core";
import { LostConnectionError } from "./cloudHttp";
import type { SyncProgress, SyncRun } from "./runProjectSync";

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

interface SyncTrouble {
  readonly state: Extract<SyncSummary["state"], "quota-exceeded" | "offline" | "error">;
  readonly message: string;
  /** The next run may do it. */
  readonly isPassing?: boolean;
}

export const NOTHING_SYNCED: SyncFacts = { lastSyncedAt: null, pendingCount: 0, conflictCount: 0 };

export function summaryOf({ progress, trouble, ...facts }: SyncFacts, isEnabled: boolean): SyncSummary {
  if (!isEnabled) return { state: "disabled", ...NOTHING_SYNCED };
  if (progress !== undefined) return { state: "syncing", ...facts, message: progress };
  const state = facts.conflictCount > 0 ? "conflict" : (trouble?.state ?? "idle");
  return { ...facts, state, ...(trouble && { message: trouble.message }) };
}

export function progressMessage({ phase, completed, total }: SyncProgress): string {
  if (phase === "sync") return `Sincronizando ${completed}/${total}…`;
  return phase === "scan" ? "Analizando proyecto…" : "Guardando resumen…";
}

/** Nothing when everything got through. What stays behind is named, with the reason and the way out. */
export function troubleIn({ result: { blocked }, summary }: SyncRun): SyncTrouble | undefined {
  if (blocked.length === 0) return undefined;
  const isFull = blocked.some(({ reason }) => reason === "quota-exceeded" || reason === "project-limit-reached");
  const isIncoming = ({ reason }: SyncBlockedItem) => reason === "not-received";
  const isPassing = blocked.some((item) => item.reason === "not-sent" || isIncoming(item));
  const rest = summary ? "el resto está al día" : "el libro todavía no está en la nube";
  const outgoing = blocked.filter((item) => !isIncoming(item));
  const parts = [told(outgoing, "subir", rest), told(blocked.filter(isIncoming), "descargar", rest)];
  return { state: isFull ? "quota-exceeded" : "error", message: parts.filter(Boolean).join(" · "), isPassing };
}

export function failureOf(error: unknown): SyncTrouble {
  if (error instanceof LostConnectionError) {
    return { state: "offline", message: "Sin conexión. Tus cambios siguen guardados en disco." };
  }
  return { state: "error", message: failureWithReason("No se pudo sincronizar con la nube.", error) };
}

function told(items: readonly SyncBlockedItem[], action: string, rest: string): string {
  const count = items.length;
  if (count === 0) return "";
  const titles = items.flatMap(({ title }) => (title ? `«${title}»` : []));
  const names = [...titles, ...namesOfRecords(items.flatMap(({ title, relPath }) => (title ? [] : relPath)))];
  const [files, could] = count === 1 ? ["archivo", "pudo"] : ["archivos", "pudieron"];
  const reasons = [...new Set(items.map(({ detail }) => detail))].join(" ");
  return `${count} ${files} no se ${could} ${action} (${rest}): ${names.slice(0, 3).join(", ")}${names.length > 3 ? "…" : "."} ${reasons}`;
}
