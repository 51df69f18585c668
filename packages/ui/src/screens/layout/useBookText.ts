import {
  type Binder,
  type BinderNode,
  keepIfSame,
  type LayoutRecord,
  type LayoutStyles,
  makeLocator,
  textNodesInOrder,
} from "@marlevo/core";
import { applyLiveNodes, type LiveEdit, type ManuscriptSource } from "@marlevo/layout-engine";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { RewrittenScene } from "../../state/projectState";
import { useController } from "../../state/useProject";

export interface BookText {
  /** That of last time until the book was read, or null. */
  readonly source: ManuscriptSource | null;
  readonly isRead: boolean;
  /** Reads it again. */
  readonly read: () => void;
  /** Shows on the pages what is written there, while it is on its way to its scene. */
  readonly write: (edit: LiveEdit) => void;
}

/** The text of a book, read when its layout opens and whenever it is asked for. Without its book a layout stays as it is. */
export function useBookText(layout: LayoutRecord, isThere: boolean): BookText {
  const { layouts, store } = useController();
  const { sourceNodeId: bookId = "" } = layout;
  const { styles } = layout.bundle;
  const withoutTrashed = (text: ManuscriptSource) => {
    const { manifest, editing } = store.getState();
    return manifest ? livingText(text, manifest.binder, bookId, editing?.nodeId) : text;
  };
  const [source, setSource] = useState(() => {
    const last = isThere && lastTexts.get(styles);
    return last ? withoutTrashed(last) : null;
  });
  const [isRead, setIsRead] = useState(false);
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
    load().then((text) => {
      if (!isLatest || !text) return;
      setSource((before) => keepBlocks(before, applyLiveNodes(text, [...since.values()])));
      setIsRead(true);
    });
    return () => {
      isLatest = false;
    };
  }, [bookId, isThere, reads]);
  useEffect(() => {
    if (source) lastTexts.set(styles, source);
  }, [source, styles]);

  function read(): void {
    setReads((before) => before + 1);
  }

  function write(edit: LiveEdit): void {
    edits.current.set(edit.nodeId, edit);
    setSource((before) => before && applyLiveNodes(before, [edit]));
  }

  const follow = useEffectEvent(({ nodeId, content }: RewrittenScene) => write({ nodeId, nodes: content.content }));
  const followOutline = useEffectEvent((binder: Binder, before: Binder) => {
    setSource((text) => text && withoutTrashed(text));
    const [now, then] = [makeLocator(binder), makeLocator(before)];
    // Most changes are the word count of one scene.
    const isNew = (node: BinderNode, i: number) => node !== before[i] && now(node.id)?.alive && !then(node.id)?.alive;
    if (binder.some(isNew)) read(); // out of the trash, or from another device
  });
  useEffect(
    () =>
      store.subscribe(({ rewritten, manifest }, before) => {
        if (rewritten && rewritten !== before.rewritten) follow(rewritten);
        const binder = before.manifest?.binder;
        if (manifest && binder && manifest.binder !== binder) followOutline(manifest.binder, binder);
      }),
    [store],
  );
  return { source, isRead, read, write };
}

/** Whoever comes back to the pages writes on them at once, though the book is still being read. */
const lastTexts = new WeakMap<LayoutStyles, ManuscriptSource>();

/** Nobody can write in what lies in the trash. Where the author is writing, a scene that another device threw away comes back. */
function livingText(text: ManuscriptSource, binder: Binder, bookId: string, openId = ""): ManuscriptSource {
  if (!makeLocator(binder)(bookId)?.alive) return text; // without its book a layout stays as it is
  const living = new Set([openId, ...textNodesInOrder(binder, bookId).map(({ id }) => id)]);
  const blocks = text.blocks.filter(({ id }) => living.has(id.slice(0, id.lastIndexOf("#"))));
  return blocks.length === text.blocks.length ? text : { ...text, blocks };
}

/** Whatever is as it was needn't be laid out again. */
function keepBlocks(before: ManuscriptSource | null, text: ManuscriptSource): ManuscriptSource {
  const known = new Map(before?.blocks.map((block) => [block.id, block]));
  return { ...text, blocks: text.blocks.map((block) => keepIfSame(known.get(block.id) ?? block, block)) };
}
