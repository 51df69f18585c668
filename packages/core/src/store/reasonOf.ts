import { codeOf } from "./fileSystemPort";

/** Why something failed, as the end of a sentence. What the system itself says would be English and codes. */
export function reasonOf(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  if (error instanceof RangeError) return "es demasiado texto de una vez";
  if (error instanceof SyntaxError) return "no se entiende lo que contiene";
  const code = codeOf(error);
  return (
    SYSTEM_REASONS.get(code) ?? ("syscall" in error ? `el sistema no pudo usar un archivo (${code})` : error.message)
  );
}

/** For a message of its own: what the system refuses is only the end of a sentence, which `failure` begins. */
export function failureWithReason(failure: string, error: unknown): string {
  const reason = reasonOf(error);
  return /^\p{Ll}/u.test(reason) ? failure.replace(/\.$/, `: ${reason}.`) : reason || failure;
}

const SYSTEM_REASONS: ReadonlyMap<unknown, string> = new Map([
  ["ENOSPC", "el disco está lleno"],
  ["EDQUOT", "no te queda espacio en este disco"],
  ["EROFS", "el disco solo se puede leer"],
  ["EACCES", "el sistema no da permiso para usar ese archivo o carpeta"],
  ["EPERM", "el sistema no da permiso para usar ese archivo o carpeta"],
  ["ENOENT", "falta un archivo o una carpeta; quizá se movió, o su disco no está conectado"],
  ["EISDIR", "ya hay una carpeta con ese nombre"],
  ["ENOTDIR", "su lugar no es una carpeta, sino un archivo"],
  ["ENAMETOOLONG", "el nombre es demasiado largo"],
  ["EBUSY", "otro programa está usando el archivo"],
  ["EIO", "el disco no responde bien y puede estar dañado"],
]);
