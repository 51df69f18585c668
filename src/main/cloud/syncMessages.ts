import type { SyncBlockedItem } from "@marlevo/core";
import type { SyncProgress } from "./runProjectSync";

export function progressMessage({ phase, completed, total }: SyncProgress): string {
  if (phase === "sync") return `Sincronizando ${completed}/${total}…`;
  return phase === "scan" ? "Analizando proyecto…" : "Guardando resumen…";
}

/** Empty when everything got through. */
export function blockedMessage(blocked: readonly SyncBlockedItem[]): string {
  const isIncoming = ({ reason }: SyncBlockedItem) => reason === "not-received";
  const outgoing = blocked.filter((item) => !isIncoming(item));
  return [told(outgoing, "subir"), told(blocked.filter(isIncoming), "descargar")].filter(Boolean).join(" · ");
}

function told(items: readonly SyncBlockedItem[], action: string): string {
  const count = items.length;
  if (count === 0) return "";
  const paths = items.slice(0, 3).map(({ relPath }) => relPath);
  const [files, could] = count === 1 ? ["archivo", "pudo"] : ["archivos", "pudieron"];
  return `${count} ${files} no se ${could} ${action} (el resto está al día): ${paths.join(", ")}${count > 3 ? "…" : ""}`;
}
