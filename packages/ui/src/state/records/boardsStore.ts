import { type Board, cleanBoardName, isSame, nameBeside, newBoard } from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { BoardsStore } from "../projectController";
import { createHistory } from "./history";
import { createRecords } from "./records";

export function createBoards(deps: ControllerDeps) {
  const { host, get, set, notify, fail, showSaveStates, unsaved } = deps;
  const records = createRecords<Board>({
    kind: "boards",
    get: () => get().boards,
    set: (boards) => set({ boards }),
    list: host.listBoards,
    /** The disk has the data as it was sent. It stays the same object, so that a large map is not read and drawn again. */
    save: async (board, expectedRev) => ({ ...(await host.saveBoard(board, expectedRev)), data: board.data }),
    tellLoadFailed: (error) => fail("notice.boardLoadFailed", error),
    tellSaveFailed: (error) => fail("notice.boardSaveFailed", error),
    showSaveStates,
    unsaved,
    /** Two drawings cannot be laid over each other. The author goes on in this one, and the other device's stands beside it. */
    async onConflict(theirs, merged) {
      if (isSame(theirs.data, merged.data)) return;
      const name = nameBeside(theirs.name);
      records.put(await host.saveBoard({ ...newBoard(theirs.kind, name), name, data: theirs.data }, 0));
    },
  });

  const { edit, undo, redo } = createHistory(deps, records, "data");

  const operations: BoardsStore = {
    create: (kind, name, data) => records.begin({ ...newBoard(kind, name), ...(data && { data }) }),
    async update(id, data, key) {
      await edit(id, data, key);
    },
    undo,
    redo,
    async rename(id, typed) {
      const name = cleanBoardName(typed);
      await records.change(id, (board) => (name === "" || name === board.name ? board : { ...board, name }));
    },
    async remove(id) {
      const { name: title = "" } = records.findLive(id) ?? {};
      await records.remove(id);
      notify("info", "notice.removed", { title }, { kind: "restore", among: "boards", id });
    },
    async restore(id) {
      await records.restore(id);
    },
  };
  return { operations, records };
}
