import { codeOf } from "./fileSystemPort";

/** Why something failed, as the end of a sentence. What the system itself says would be English and codes. */
export function reasonOf(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  return SYSTEM_REASONS.get(codeOf(error)) ?? error.message;
}

const SYSTEM_REASONS: ReadonlyMap<unknown, string> = new Map([
  ["ENOSPC", "el disco está lleno"],
  ["EDQUOT", "no te queda espacio en este disco"],
  ["EROFS", "el disco solo se puede leer"],
  ["EACCES", "el sistema no da permiso para usar ese archivo o carpeta"],
  ["EPERM", "el sistema no da permiso para usar ese archivo o carpeta"],
  ["EBUSY", "otro programa está usando el archivo"],
  ["EIO", "el disco no responde bien y puede estar dañado"],
]);
