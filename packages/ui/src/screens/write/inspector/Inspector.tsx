import { makeLocator } from "@marlevo/core";
import { SideColumn } from "@marlevo/kit";
import { Fragment } from "react";
import { t } from "../../../i18n/t";
import type { ProjectState } from "../../../state/projectState";
import { useProject } from "../../../state/useProject";
import { useWorkspace } from "../../../state/workspace";
import { useWriteEditor } from "../../../state/writeFocus";
import { AssistantPanel } from "./assistant/AssistantPanel";
import { BookmarksPanel } from "./BookmarksPanel";
import { DailyGoal } from "./DailyGoal";
import { NodeInfoPanel } from "./NodeInfoPanel";
import { NotesPanel } from "./NotesPanel";
import { SceneSection } from "./SceneSection";
import { VersionsPanel } from "./VersionsPanel";
import { WordCounts } from "./WordCounts";

/**
 * What there is to know about the selected scene, one section a file. Closed it is only hidden, so its fields keep what they hold.
 * What belongs to one scene has the scene as its key, so that nothing typed for it gets into the next.
 */
export function Inspector() {
  const isOpen = useWorkspace((state) => state.inspectorOpen);
  const openEditor = useWriteEditor();
  const editor = isOpen ? openEditor : null; // nobody looks, so a key press costs nothing here
  const scene = useProject(selectedScene);
  return (
    <SideColumn side="right" aria-label={t("inspector.label")} tabIndex={-1} hidden={!isOpen}>
      <SceneSection scene={scene} />
      {scene && (
        <Fragment key={scene.id}>
          <NodeInfoPanel node={scene} />
          <AssistantPanel editor={editor} />
          <VersionsPanel sceneId={scene.id} />
        </Fragment>
      )}
      <WordCounts scene={scene} />
      <DailyGoal />
      <BookmarksPanel editor={editor} />
      <NotesPanel editor={editor} />
    </SideColumn>
  );
}

/** What another computer has thrown away counts for as long as it is open: who writes on brings it back. */
function selectedScene({ manifest, selectedId, editing }: ProjectState) {
  const place = manifest && selectedId !== null ? makeLocator(manifest.binder)(selectedId) : null;
  const isThere = place?.alive || editing?.nodeId === selectedId;
  return place?.node.kind === "text" && isThere ? place.node : undefined;
}
