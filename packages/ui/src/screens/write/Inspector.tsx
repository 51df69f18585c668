import { PanelSection, SideColumn } from "../../components/layout/Columns";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { DailyGoal } from "./DailyGoal";

/** What there is to know about the selected scene. Closed it is only hidden, so its fields keep what they hold. */
export function Inspector() {
  const isOpen = useWorkspace((state) => state.inspectorOpen);
  const title = useProject(({ manifest, editing }) => manifest?.binder.find(({ id }) => id === editing?.nodeId)?.title);
  return (
    <SideColumn side="right" aria-label={t("inspector.label")} hidden={!isOpen}>
      <PanelSection title={t("inspector.scene")}>
        {title === undefined ? (
          <p className="mlv-small">{t("inspector.noScene")}</p>
        ) : (
          <p className="mlv-name">{title}</p>
        )}
      </PanelSection>
      <DailyGoal />
    </SideColumn>
  );
}
