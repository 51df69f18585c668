import type { SyncBlockedItem } from "@marlevo/core";
import type { SyncProgress } from "./runProjectSync";

export function progressMessage({ phase, completed, total }: SyncProgress): string {
  if (phase === "sync") return `Sincronizando ${completed}/${total}…`;
  return phase === "scan" ? "Analizando proyecto…" : "Guardando resumen…";
}

/** Empty when everything went up. */
export function blockedMessage(blocked: readonly SyncBlockedItem[]): string {
  const count = blocked.length;
  if (count === 0) return "";
  const paths = blocked.slice(0, 3).map(({ relPath }) => relPath);
  const [files, could] = count === 1 ? ["archivo", "pudo"] : ["archivos", "pudieron"];
  return `${count} ${files} no se ${could} subir (el resto está al día): ${paths.join(", ")}${count > 3 ? "…" : ""}`;
}
