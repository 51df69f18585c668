import { writesCharacter } from "@marlevo/core";
import { isInDialog, useWindowKeys } from "@marlevo/kit";
import { goToPlace, type Place } from "../../state/navigation";
import { keyFromEvent, useShortcuts } from "../../state/shortcuts";
import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { destinationsOf } from "./destinations";
import { ShortcutsHelp } from "./ShortcutsHelp";

/** Alt and a key lead straight to a place in the project; Alt and "+" show where to. */
export function ShortcutsBridge() {
  const controller = useController();
  const helpOpen = useShortcuts((state) => state.helpOpen);

  useWindowKeys("last", (press) => {
    if (!press.altKey || press.ctrlKey || press.metaKey || writesCharacter(press)) return;
    const { bindings, setHelpOpen } = useShortcuts.getState();
    if (press.key === "+") {
      press.preventDefault();
      setHelpOpen(!helpOpen);
      return;
    }
    if (isInDialog(press) && !helpOpen) return; // what it asks belongs to the screen behind it
    const key = keyFromEvent(press);
    const { manifest } = controller.store.getState();
    const destination = key && destinationsOf(manifest?.lore).find(({ action }) => bindings[action] === key);
    if (!destination) return;
    press.preventDefault();
    setHelpOpen(false);
    if (destination.action === "security") {
      useWorkspace.getState().setSecurityOpen(true);
      return;
    }
    // The button that led to the old place has no more use for the keyboard, and the new place takes it.
    if (document.activeElement instanceof HTMLButtonElement) document.activeElement.blur();
    goToPlace(placeFor(destination.action), controller);
  });

  return helpOpen && <ShortcutsHelp onClose={() => useShortcuts.getState().setHelpOpen(false)} />;
}

function placeFor(action: string): Place {
  if (action === "glossary" || action === "write") return { view: action, id: null };
  if (action === "corkboard") return { view: action, id: useWorkspace.getState().corkFolderId };
  return { view: "lore", id: action };
}
