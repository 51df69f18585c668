import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { requestWriteFocus } from "../../state/writeFocus";

/** Goes to a ficha's text, with the keyboard in it. */
export function useOpenFicha(): (id: string) => Promise<void> {
  const { select } = useController();
  return async (id) => {
    requestWriteFocus();
    await select(id);
    useWorkspace.getState().setMode("write");
  };
}
