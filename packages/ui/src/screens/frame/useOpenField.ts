import { saveBoxes } from "@marlevo/kit";
import { useEffect } from "react";
import { useController } from "../../state/useProject";

/** A name, a goal or a synopsis is kept when the author leaves its field. Closing the window leaves no field. */
export function useOpenField(): void {
  const { registerTextBox } = useController();
  useEffect(() => registerTextBox(() => saveBoxes({ isClosing: true })), [registerTextBox]);
}
