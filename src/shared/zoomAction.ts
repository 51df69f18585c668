import { type KeyPressLike, writesCharacter } from "@marlevo/core";

export type ZoomAction = "in" | "out" | "reset";

const ACTIONS: Readonly<Record<string, ZoomAction>> = {
  "+": "in",
  "=": "in",
  "-": "out",
  _: "out",
  "0": "reset",
};

/** What a key going down asks of the zoom, if anything. */
export function zoomActionFor(press: KeyPressLike): ZoomAction | undefined {
  const isShortcut = (press.ctrlKey || press.metaKey) && !press.altKey && !writesCharacter(press);
  return isShortcut ? ACTIONS[press.key] : undefined;
}
