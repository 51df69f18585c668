import { Button } from "@marlevo/kit";
import { type ReactNode, useState } from "react";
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

interface AskingButtonProps extends Omit<QuestionProps, "text" | "onNo"> {
  /** Without one, a press does at once what otherwise waits for a "Yes". */
  readonly question: string | undefined;
  readonly children: ReactNode;
}

/** In its place stands the question, once it is pressed. After a "No" it has the keyboard again. */
export function AskingButton({ question, children, ...rest }: AskingButtonProps) {
  const [step, setStep] = useState<"unasked" | "asking" | "refused">("unasked");
  if (step === "asking" && question) return <Question text={question} onNo={() => setStep("refused")} {...rest} />;
  return (
    <Button autoFocus={step === "refused"} onClick={question ? () => setStep("asking") : rest.onYes}>
      {children}
    </Button>
  );
}
