import type { ProjectController } from "./projectController";
import { useWorkspace } from "./workspace";

/** Does what the notice on screen offers. */
export function takeOffer({ store, dismissNotice, restore, select }: ProjectController): void {
  const { notice, selectedId } = store.getState();
  if (!notice?.offer) return;
  const { kind, nodeId } = notice.offer;
  dismissNotice();
  if (kind === "restore") restore(nodeId);
  else useWorkspace.getState().setMode("write");
  if (kind === "open" || selectedId === null) void select(nodeId); // a scene that went while it was open opens again
}
