import { useWorkspace } from "./workspace";
import { requestWriteFocus } from "./writeFocus";

/** Before a text chosen there opens: an outline that lies over the page goes, and the text takes its keyboard. */
export function leaveOutline(): void {
  const { outlineOpen, setOutlineOpen } = useWorkspace.getState();
  if (!outlineOpen) return;
  requestWriteFocus();
  setOutlineOpen(false);
}
