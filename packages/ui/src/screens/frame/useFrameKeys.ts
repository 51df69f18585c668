import { keepPress, useWindowKeys } from "@marlevo/kit";
import { shortcutLetter } from "../../state/shortcutLetter";
import { useWorkspace } from "../../state/workspace";

/** The keys that act on the frame itself: Ctrl or Cmd with Alt and a letter. */
export function useFrameKeys(): void {
  useWindowKeys("last", (press) => {
    const { toggleImmersive, toggleInspector, setIdeaOpen } = useWorkspace.getState();
    const letter = shortcutLetter(press);
    if (letter === "p") toggleImmersive();
    else if (letter === "i") toggleInspector();
    else if (letter === "j") setIdeaOpen(true);
    else return;
    press.preventDefault();
  });
  useWindowKeys("first", (press) => {
    if (press.shiftKey || shortcutLetter(press) !== "m") return;
    keepPress(press);
    useWorkspace.getState().setMapSwitcherOpen(true);
  });
}
