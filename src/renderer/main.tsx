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
createRoot(root).render(<h1>Tindra Dideviv {Object.keys(host).length}</h1>);

void marlevo.getAppInfo().then(({ name, version }) => {
  document.title = `${name} ${version}`;
});
