import {
  type Binder,
  type BinderNode,
  type Board,
  keepIfSame,
  makeLocator,
  type NamedThing,
  thingName,
} from "@marlevo/core";
import { useCallback, useMemo } from "react";
import { useController, useProject } from "../../../../state/useProject";

/** undefined once another device has taken it away. */
export function useBoard(id: string): Board | undefined {
  return useProject(({ boards }) => boards.find((board) => board.id === id));
}

/**
 * Makes a change on what the board holds now, which may be newer than what is drawn. False when it changed nothing.
 * Changes under one `key` in quick succession are one step back.
 */
export type BoardEdit<Data> = (change: (data: Data) => Data, key?: string) => boolean;

export function useBoardEdit<Data extends object>(id: string, read: (board: Board) => Data): BoardEdit<Data> {
  const { store, boards } = useController();
  return (change, key) => {
    const board = store.getState().boards.find((each) => each.id === id);
    const before = board && read(board);
    const after = before && keepIfSame(before, change(before));
    if (!after || after === before) return false;
    void boards.update(id, after, key);
    return true;
  };
}

/** Finds the ficha or scene that something on a board is tied to, as long as it lives. */
export type FindLinked = (id: string | undefined) => BinderNode | undefined;

export function useLinked(): FindLinked {
  const binder = useBinder();
  return useMemo(() => {
    const locate = makeLocator(binder);
    return (id) => {
      const place = id ? locate(id) : null;
      return place?.alive ? place.node : undefined;
    };
  }, [binder]);
}

export function useThingName(): (thing: NamedThing) => string {
  const binder = useBinder();
  return useCallback((thing) => thingName(binder, thing), [binder]);
}

const useBinder = () => useProject(({ manifest }) => manifest?.binder ?? NOTHING);

const NOTHING: Binder = [];
