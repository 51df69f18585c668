import { isAppUrl } from "../../shared/appUrl";
import type { RightClick, ShellWindow } from "../shell/shell";
import { buildContextMenuTemplate, shouldShowMenu } from "./contextMenu";
import { ContextMenuBroker } from "./contextMenuBroker";

/** Gives the window its right-click menu. */
export function installContextMenu(window: ShellWindow): void {
  const broker = new ContextMenuBroker({
    sendRequest: (request) => window.send("menu:request", request),
    sendAction: (requestId, id) => window.send("menu:action", { requestId, id }),
  });
  let newest: RightClick | null = null;

  const stopListening = window.on("notice", (caller, channel, payload) => {
    if (channel !== "menu:reply" || !isAppUrl(caller.frameUrl)) return;
    const { requestId, items } = Object(payload) as { requestId?: unknown; items?: unknown };
    broker.handleReply(requestId, items);
  });
  window.on("closed", stopListening);

  window.on("rightClick", async (click) => {
    newest = click;
    if (!shouldShowMenu(click)) return;
    const { x, y, selectionText, isEditable, misspelledWord } = click;
    const { requestId, items } = await broker.askAppItems({ x, y, selectionText, isEditable, misspelledWord });
    if (click !== newest) return; // its menu would open at the place of the newer click
    window.showMenu(
      buildContextMenuTemplate(click, items, {
        replaceMisspelling: (suggestion) => click.replaceMisspelling(suggestion),
        runApp: (id) => broker.runApp(requestId, id),
      }),
    );
  });
}
