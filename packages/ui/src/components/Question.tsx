import { Button } from "@marlevo/kit";
import "./Question.css";

interface QuestionProps {
  readonly text: string;
  readonly yes: string;
  readonly no: string;
  readonly onYes: () => void;
  readonly onNo: () => void;
}

/** Asked on the spot, before something happens that nothing takes back. "No" has the keyboard, so a second press of Enter does nothing. */
export function Question({ text, yes, no, onYes, onNo }: QuestionProps) {
  return (
    <fieldset aria-label={text} className="mlv-question">
      <p>{text}</p>
      <div>
        <Button kind="primary" onClick={onYes}>
          {yes}
        </Button>
        <Button autoFocus onClick={onNo}>
          {no}
        </Button>
      </div>
    </fieldset>
  );
}
