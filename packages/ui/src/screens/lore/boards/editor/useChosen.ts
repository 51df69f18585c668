import { useEscapeOnDrawing } from "@marlevo/kit";
import { useRef, useState } from "react";

/** The thing of a board whose details stand in the panel. */
export function useChosen(foundId: string | null = null) {
  const [chosenId, setChosenId] = useState(foundId);
  const details = useRef<HTMLElement>(null);
  useEscapeOnDrawing(() => setChosenId(null));
  return {
    chosenId,
    setChosenId,
    /** The `ref` of the details. */
    details,
    /** Also brings the details into sight. */
    choose(id: string) {
      setChosenId(id);
      requestAnimationFrame(() => details.current?.scrollIntoView({ block: "nearest" }));
    },
  };
}
