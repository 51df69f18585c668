import { type Board, type BoardKind, cleanLine, createMeta } from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import { isSame } from "../project/takeSaved";
import type { BoardsStore } from "../projectController";
import { createRecords } from "./records";

const MAX_NAME = 120;

export function createBoards({ host, get, set, fail }: ControllerDeps) {
  const records = createRecords<Board>({
    get: () => get().boards,
    set: (boards) => set({ boards }),
    list: host.listBoards,
    save: host.saveBoard,
    tellLoadFailed: (error) => fail("notice.boardLoadFailed", error),
    tellSaveFailed: (error) => fail("notice.boardSaveFailed", error),
    /** Two drawings cannot be laid over each other. The author goes on in this one, and the other device's stands beside it. */
    async onConflict(theirs, merged) {
      if (isSame(theirs.data, merged.data)) return;
      const name = `${theirs.name} (copia en conflicto)`;
      records.put(await host.saveBoard(newBoard(theirs.kind, name, theirs.data), 0));
    },
  });

  const operations: BoardsStore = {
    create: (kind, name, data) => records.add(() => host.saveBoard(newBoard(kind, cleanLine(name, MAX_NAME), data), 0)),
    async update(id, data) {
      await records.change(id, (board) => ({ ...board, data }));
    },
    async rename(id, typed) {
      const name = cleanLine(typed, MAX_NAME);
      await records.change(id, (board) => (name === "" || name === board.name ? board : { ...board, name }));
    },
    async remove(id) {
      await records.remove(id);
    },
  };
  return { operations, records };
}

function newBoard(kind: BoardKind, name: string, data: object): Board {
  return { ...createMeta(), rev: 0, kind, name, data };
}
