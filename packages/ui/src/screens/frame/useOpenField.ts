import { useEffect } from "react";
import { useController } from "../../state/useProject";

/**
 * A name, a goal or a synopsis is kept when the author leaves its field. Closing the window leaves no field,
 * so before anything closes, the one that is being written in is left for a moment.
 */
export function useOpenField(): void {
  const { registerTextBox } = useController();
  useEffect(() => registerTextBox(leaveField), [registerTextBox]);
}

function leaveField(): void {
  const { activeElement: field } = document;
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return;
  field.blur();
  field.focus({ preventScroll: true });
}
