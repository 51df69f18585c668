import { type Binder, type BinderNode, type Board, makeLocator } from "@marlevo/core";
import { useMemo } from "react";
import { useController, useProject } from "../../../../state/useProject";

/** undefined once another device has taken it away. */
export function useBoard(id: string): Board | undefined {
  return useProject(({ boards }) => boards.find((board) => board.id === id));
}

/** Makes a change on what the board holds now, which may be newer than what is drawn. False when it changed nothing. */
export type BoardEdit<Data> = (edit: (data: Data) => Data) => boolean;

export function useBoardEdit<Data extends object>(id: string, read: (board: Board) => Data): BoardEdit<Data> {
  const { store, boards } = useController();
  return (edit) => {
    const board = store.getState().boards.find((each) => each.id === id);
    if (!board) return false;
    const before = read(board);
    const after = edit(before);
    if (after === before) return false;
    void boards.update(id, after);
    return true;
  };
}

/** Finds the ficha or scene that something on a board is tied to, as long as it lives. */
export type FindLinked = (id: string | undefined) => BinderNode | undefined;

export function useLinked(): FindLinked {
  const binder = useProject(({ manifest }) => manifest?.binder ?? NOTHING);
  return useMemo(() => {
    const locate = makeLocator(binder);
    return (id) => {
      const place = id ? locate(id) : null;
      return place?.alive ? place.node : undefined;
    };
  }, [binder]);
}

const NOTHING: Binder = [];
