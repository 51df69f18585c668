import { isInsideFolder } from "@marlevo/core";
import type { Dialogs } from "../shell/shell";

/**
 * Asks where to keep something of the author's. Not among the application's own files:
 * whoever installs it anew deletes them, and a book would go with them.
 */
export async function pickPlace(dialogs: Dialogs, title: string): Promise<string | null> {
  const folder = await dialogs.pickFolder({ title, canCreate: true });
  if (folder === null || !isInsideFolder(process.cwd(), folder)) return folder;
  throw new Error("esa carpeta es de la aplicación y se borra al desinstalarla. Elige otra, como Documentos.");
}
