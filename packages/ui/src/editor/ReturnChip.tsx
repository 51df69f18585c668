import { CloseIcon, IconButton, isInDialog, Strip, useWindowKeys } from "@marlevo/kit";
import { t } from "../i18n/t";
import { useController, useProject } from "../state/useProject";
import { currentWriteEditor } from "../state/writeFocus";
import { clearReturnSpot, goBackToSpot, isThere, useReturnSpot } from "./returnSpot";
import "./ReturnChip.css";

/** The way back from a search to the sentence before it. Stands at the top of the scrolling text. */
export function ReturnChip() {
  const controller = useController();
  const { spot } = useReturnSpot();
  const isShown = useProject(({ manifest }) => spot !== null && isThere(spot, manifest));

  useWindowKeys("first", (press) => {
    const isMeant = press.code === "KeyL" && press.ctrlKey && press.shiftKey && !press.altKey && !press.metaKey;
    if (!isMeant || !isShown || isInDialog(press)) return;
    press.preventDefault();
    void goBackToSpot(controller);
  });

  function stayHere(): void {
    clearReturnSpot();
    currentWriteEditor()?.view.focus(); // it neither scrolls nor moves the caret
  }

  if (!isShown) return null;
  return (
    <fieldset aria-label={t("returnSpot.label")} className="mlv-return">
      <Strip>
        <IconButton hint={t("returnSpot.hint")} onClick={() => void goBackToSpot(controller)}>
          {t("returnSpot.back")}
        </IconButton>
        <IconButton icon={<CloseIcon />} label={t("returnSpot.dismiss")} onClick={stayHere} />
      </Strip>
    </fieldset>
  );
}
