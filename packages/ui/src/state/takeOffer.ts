import type { ProjectController } from "./projectController";
import { useWorkspace } from "./workspace";

/** Does what the notice on screen offers. */
export function takeOffer(controller: ProjectController): void {
  const { store, dismissNotice, restore, select, replacer } = controller;
  const { notice, selectedId } = store.getState();
  if (!notice?.offer) return;
  dismissNotice();
  if (notice.offer.kind === "undo") return void replacer.undo(notice.offer.replaced);
  if ("among" in notice.offer) return void controller[notice.offer.among].restore(notice.offer.id);
  const { kind, nodeId } = notice.offer;
  if (kind === "restore") restore(nodeId);
  else useWorkspace.getState().setMode("write");
  if (kind === "open" || selectedId === null) void select(nodeId); // a scene that went while it was open opens again
}
