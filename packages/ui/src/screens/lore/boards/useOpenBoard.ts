import type { BoardKind } from "@marlevo/core";
import { useState } from "react";
import { useWorkspace } from "../../../state/workspace";

/** Which board is open. A drawn map stays open while the author is elsewhere; the others are left with their section. */
export function useOpenBoard(kind: BoardKind, foundId: string | null) {
  const { sketchOpenId, setSketchOpenId } = useWorkspace();
  const [ownId, setOwnId] = useState(foundId);
  return kind === "sketch" ? ([sketchOpenId, setSketchOpenId] as const) : ([ownId, setOwnId] as const);
}
