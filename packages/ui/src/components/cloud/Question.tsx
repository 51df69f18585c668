import { Button } from "@marlevo/kit";
import { t } from "../../i18n/t";

interface QuestionProps {
  readonly label: string;
  readonly text: string;
  readonly yes: string;
  readonly onYes: () => void;
  readonly onNo: () => void;
}

/** Asked on the spot. "Cancelar" has the keyboard, so a second press of Enter sends nothing. */
export function Question({ label, text, yes, onYes, onNo }: QuestionProps) {
  return (
    <fieldset aria-label={label} className="mlv-cloud__question">
      <p>{text}</p>
      <div className="mlv-cloud__buttons">
        <Button kind="primary" onClick={onYes}>
          {yes}
        </Button>
        <Button autoFocus onClick={onNo}>
          {t("cloud.cancel")}
        </Button>
      </div>
    </fieldset>
  );
}
