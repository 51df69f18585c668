import { useEffect } from "react";
import { IconButton } from "../components/base/IconButton";
import { CloseIcon } from "../components/icons/icons";
import { Strip } from "../components/layout/Columns";
import { t } from "../i18n/t";
import { useController } from "../state/useProject";
import { clearReturnSpot, goBackToSpot, useReturnSpot } from "./returnSpot";
import "./ReturnChip.css";

/** The way back from a search to the sentence before it. Stands at the top of the scrolling text. */
export function ReturnChip() {
  const controller = useController();
  const isShown = useReturnSpot(({ spot }) => spot !== null);

  useEffect(() => {
    if (!isShown) return;
    function onKeyDown(press: KeyboardEvent): void {
      if (press.code !== "KeyL" || !press.ctrlKey || !press.shiftKey || press.altKey || press.metaKey) return;
      press.preventDefault();
      void goBackToSpot(controller);
    }
    window.addEventListener("keydown", onKeyDown, true);
    return () => window.removeEventListener("keydown", onKeyDown, true);
  }, [controller, isShown]);

  if (!isShown) return null;
  return (
    <fieldset aria-label={t("returnSpot.label")} className="mlv-return">
      <Strip>
        <IconButton hint={t("returnSpot.hint")} onClick={() => void goBackToSpot(controller)}>
          {t("returnSpot.back")}
        </IconButton>
        <IconButton icon={<CloseIcon />} label={t("returnSpot.dismiss")} onClick={clearReturnSpot} />
      </Strip>
    </fieldset>
  );
}
