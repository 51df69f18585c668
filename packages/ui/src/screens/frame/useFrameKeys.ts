import { writesCharacter } from "@marlevo/core";
import { keepPress, useWindowKeys } from "@marlevo/kit";
import { useWorkspace } from "../../state/workspace";

/** The keys that act on the frame itself: Ctrl or Cmd with Alt and a letter. */
export function useFrameKeys(): void {
  useWindowKeys("last", (press) => {
    const { toggleImmersive, toggleInspector, setIdeaOpen } = useWorkspace.getState();
    const letter = frameLetter(press);
    if (letter === "p") toggleImmersive();
    else if (letter === "i") toggleInspector();
    else if (letter === "j") setIdeaOpen(true);
    else return;
    press.preventDefault();
  });
  useWindowKeys("first", (press) => {
    if (press.shiftKey || frameLetter(press) !== "m") return;
    keepPress(press);
    useWorkspace.getState().setMapSwitcherOpen(true);
  });
}

/** The letter the key writes, or where it writes none, as on a Greek keyboard, the one that stands there elsewhere. */
export function frameLetter(press: KeyboardEvent): string | undefined {
  if (!press.altKey || !(press.ctrlKey || press.metaKey) || writesCharacter(press)) return undefined;
  const letter = /^[a-z]$/i.test(press.key) ? press.key : /^Key(.)$/.exec(press.code)?.[1];
  return letter?.toLowerCase();
}
