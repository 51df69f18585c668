import { useEffect } from "react";
import type { RecordKind } from "./project/controllerDeps";
import { useController } from "./useProject";

/** For whatever the author writes in: another device's deletion must not take it away in mid-sentence. */
export function useKeptOpen(kind: RecordKind | "outline", id: string): void {
  const { keepOpen } = useController();
  useEffect(() => keepOpen(kind, id), [keepOpen, kind, id]);
}
