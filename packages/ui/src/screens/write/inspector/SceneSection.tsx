/*
 * Heads the column with the title of the selected scene, or with a notice when there is none.
 */
import type { BinderNode } from "@marlevo/core";
import { PanelSection } from "@marlevo/kit";
import { formatWhen } from "../../../i18n/formatWhen";
import { t } from "../../../i18n/t";
import { useProject } from "../../../state/useProject";

/** Which scene the column is about, and when it last changed. */
export function SceneSection({ scene }: { readonly scene: BinderNode | undefined }) {
  // The time comes from the record open in the editor, so it is null while another document is
  // open there, and also while the record's rev is still 0.
  const savedAt = useProject(({ editing }) => {
    return editing && editing.nodeId === scene?.id && editing.record.rev > 0 ? editing.record.updatedAt : null;
  });
  return (
    <PanelSection title={t("inspector.scene")}>
      {scene ? (
        <div>
          <p className="mlv-name">{scene.title}</p>
          {savedAt && (
            <p className="mlv-small">
              {t("inspector.modified")}: {formatWhen(savedAt)}
            </p>
          )}
        </div>
      ) : (
        <p className="mlv-small">{t("inspector.noScene")}</p>
      )}
    </PanelSection>
  );
}
