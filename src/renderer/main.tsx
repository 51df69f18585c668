import { App, loadFonts } from "@marlevo/ui";
import { createRoot } from "react-dom/client";
import type { BridgeApi } from "../shared/bridgeApi";
import { createDesktopHost } from "./desktopHost";

declare global {
  /** Published by the bridge script before the page's own scripts run. */
  const marlevo: BridgeApi;
}

const root = document.getElementById("root");
if (!root) throw new Error("Falta el elemento #root");

const host = createDesktopHost(marlevo);
const showApp = () => createRoot(root).render(<App host={host} autoOpenLast />);
loadFonts().then(showApp, showApp); // Without its own letters the book can still be written.

void marlevo.getAppInfo().then(({ name, version }) => {
  document.title = `${name} ${version}`;
});
