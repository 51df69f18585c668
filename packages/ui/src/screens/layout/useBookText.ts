import type { LayoutRecord } from "@marlevo/core";
import { applyLiveNodes, type LiveEdit, type ManuscriptSource } from "@marlevo/layout-engine";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { RewrittenScene } from "../../state/projectState";
import { useController } from "../../state/useProject";

export interface BookText {
  /** null until the book was read. */
  readonly source: ManuscriptSource | null;
  /** Reads it again. */
  readonly read: () => void;
  /** Shows on the pages what is written there, while it is on its way to its scene. */
  readonly write: (edit: LiveEdit) => void;
}

/** The text of a book, read when its layout opens and whenever it is asked for. Without its book a layout stays as it is. */
export function useBookText(layout: LayoutRecord, isThere: boolean): BookText {
  const { layouts, store } = useController();
  const [source, setSource] = useState<ManuscriptSource | null>(null);
  const [reads, setReads] = useState(0);
  /** By scene, since the last reading began: it may have come too early for them. */
  const edits = useRef(new Map<string, LiveEdit>());
  const load = useEffectEvent(() => layouts.loadSource(layout));
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them asks for another reading
  useEffect(() => {
    if (!isThere) return;
    let isLatest = true;
    const since = new Map<string, LiveEdit>();
    edits.current = since;
    load().then((text) => isLatest && text && setSource(applyLiveNodes(text, [...since.values()])));
    return () => {
      isLatest = false;
    };
  }, [layout.sourceNodeId, isThere, reads]);

  function write(edit: LiveEdit): void {
    edits.current.set(edit.nodeId, edit);
    setSource((before) => before && applyLiveNodes(before, [edit]));
  }

  const follow = useEffectEvent(({ nodeId, content }: RewrittenScene) => write({ nodeId, nodes: content.content }));
  useEffect(
    () =>
      store.subscribe(({ rewritten }, before) => {
        if (rewritten && rewritten !== before.rewritten) follow(rewritten);
      }),
    [store],
  );
  return { source, read: () => setReads((before) => before + 1), write };
}
