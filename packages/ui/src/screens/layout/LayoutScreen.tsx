import { isDeleted } from "@marlevo/core";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { LayoutDetail } from "./LayoutDetail";
import { LayoutList } from "./LayoutList";
import "./LayoutScreen.css";

/** The laid-out books of the project: one at work, or the list of them beside it. */
export function LayoutScreen() {
  const layouts = useProject((state) => state.layouts);
  const { layoutId, setLayoutId } = useWorkspace();
  const [showsList, setShowsList] = useState(false);
  const living = layouts.filter((layout) => !isDeleted(layout));
  const layout = living.find(({ id }) => id === layoutId) ?? living[0];

  function choose(id: string): void {
    setLayoutId(id);
    setShowsList(false);
  }

  return (
    <div className="mlv-layouts">
      {(showsList || !layout) && <LayoutList layouts={living} currentId={layout?.id} onChoose={choose} />}
      {layout ? (
        <LayoutDetail key={layout.id} layout={layout} onShowList={() => setShowsList((before) => !before)} />
      ) : (
        <main className="mlv-empty mlv-layouts__intro">{t("layoutScreen.intro")}</main>
      )}
    </div>
  );
}
