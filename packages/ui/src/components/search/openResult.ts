import type { SearchResult } from "@marlevo/core";
import { markReturnSpot } from "../../editor/returnSpot";
import { leaveOutline } from "../../state/leaveOutline";
import type { ProjectController } from "../../state/projectController";

/** Opens a scene at the first place of the searched words. The author can go back to where they were writing. */
export function openResult(controller: ProjectController, result: SearchResult): void {
  markReturnSpot(controller);
  leaveOutline();
  void controller.openSearchResult(result);
}
