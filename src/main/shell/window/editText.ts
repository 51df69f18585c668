import type { Session } from "../chromium/session";
import type { MenuEntry } from "../shell";

export type EditCommand = Extract<MenuEntry, { kind: "edit" }>["command"];

/** Does what the key would do, with the desktop's clipboard; the page itself may not read that one. */
export async function editText(page: Session, command: EditCommand): Promise<void> {
  await page.send("Input.dispatchKeyEvent", { type: "rawKeyDown", commands: [command] });
  await page.send("Input.dispatchKeyEvent", { type: "keyUp" });
}
