import { makeLocator } from "@marlevo/core";
import { PanelSection, SideColumn } from "@marlevo/kit";
import { t } from "../../../i18n/t";
import { useProject } from "../../../state/useProject";
import { useWorkspace } from "../../../state/workspace";
import { useWriteEditor } from "../../../state/writeFocus";
import { BookmarksPanel } from "./BookmarksPanel";
import { DailyGoal } from "./DailyGoal";
import { NotesPanel } from "./NotesPanel";

/** What there is to know about the selected scene. Closed it is only hidden, so its fields keep what they hold. */
export function Inspector() {
  const isOpen = useWorkspace((state) => state.inspectorOpen);
  const openEditor = useWriteEditor();
  const editor = isOpen ? openEditor : null; // nobody looks, so a key press costs nothing here
  const title = useProject(({ manifest, editing }) => {
    return manifest && editing && makeLocator(manifest.binder)(editing.nodeId)?.node.title;
  });
  return (
    <SideColumn side="right" aria-label={t("inspector.label")} hidden={!isOpen}>
      <PanelSection title={t("inspector.scene")}>
        {title ? <p className="mlv-name">{title}</p> : <p className="mlv-small">{t("inspector.noScene")}</p>}
      </PanelSection>
      <DailyGoal />
      <BookmarksPanel editor={editor} />
      <NotesPanel editor={editor} />
    </SideColumn>
  );
}
