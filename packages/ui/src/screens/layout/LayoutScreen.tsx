import { isDeleted } from "@marlevo/core";
import { useState } from "react";
import { shownLayout } from "../../state/shownLayout";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { LayoutDetail } from "./LayoutDetail";
import { LayoutList } from "./LayoutList";
import "./LayoutScreen.css";
import { NoBookYet } from "./NoBookYet";
import { useEscape } from "./useEscape";

/** The laid-out books of the project: one at work, or the list of them beside it. */
export function LayoutScreen() {
  const layouts = useProject((state) => state.layouts);
  const { layoutId, setLayoutId } = useWorkspace();
  const [showsList, setShowsList] = useState(false);
  useEscape(showsList, () => setShowsList(false));
  const layout = shownLayout(layouts, layoutId);

  function choose(id: string): void {
    setLayoutId(id);
    setShowsList(false);
  }

  if (!layout) return <NoBookYet onBrought={choose} />;
  return (
    <div className="mlv-layouts">
      {showsList && (
        <LayoutList layouts={layouts.filter((one) => !isDeleted(one))} currentId={layout.id} onChoose={choose} />
      )}
      <LayoutDetail key={layout.id} layout={layout} onShowList={() => setShowsList((before) => !before)} />
    </div>
  );
}
