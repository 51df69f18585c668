import { isAppUrl } from "../../shared/appUrl";
import type { Caller } from "../shell/shell";

/** Only the application's own page may ask the back end for anything. */
export function assertTrustedSender({ frameUrl }: Caller): void {
  if (!isAppUrl(frameUrl)) throw new Error(`Llamada IPC rechazada desde ${frameUrl || "origen desconocido"}`);
}
