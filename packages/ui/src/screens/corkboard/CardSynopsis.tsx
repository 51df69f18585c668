import { type BinderNode, MAX_SYNOPSIS } from "@marlevo/core";
import { classes, closeOnEscape, TextArea, useCaretAtEnd } from "@marlevo/kit";
import { useRef, useState } from "react";
import { t } from "../../i18n/t";
import { useKeptOpen } from "../../state/useKeptOpen";
import { useSynopsis } from "../../state/useSynopsis";

interface OfNode {
  readonly node: BinderNode;
}

/** The synopsis of a node, which is written where it is read. */
export function CardSynopsis({ node }: OfNode) {
  const [step, setStep] = useState<"reading" | "writing" | "closed">("reading");
  if (step === "writing")
    return <SynopsisBox node={node} onLeave={() => setStep("reading")} onClose={() => setStep("closed")} />;
  return (
    <button
      type="button"
      // biome-ignore lint/a11y/noAutofocus: Escape leaves the keyboard where it was
      autoFocus={step === "closed"}
      className={classes("mlv-cork__synopsis", node.synopsis ? "mlv-snippet" : "mlv-to-come")}
      onClick={() => setStep("writing")}
    >
      {node.synopsis ?? t("cork.noSynopsis")}
    </button>
  );
}

interface SynopsisBoxProps extends OfNode {
  readonly onLeave: () => void;
  readonly onClose: () => void;
}

function SynopsisBox({ node, onLeave, onClose }: SynopsisBoxProps) {
  useKeptOpen("outline", node.id);
  const isPressedAnew = useRef(false);
  const draft = useSynopsis(node);
  useCaretAtEnd(draft.ref);
  return (
    <TextArea
      rows={5}
      maxLength={MAX_SYNOPSIS}
      className="mlv-cork__synopsis-box mlv-snippet"
      aria-label={t("cork.editSynopsis", { title: node.title })}
      autoFocus
      onMouseDown={({ detail }) => {
        isPressedAnew.current ||= detail === 1;
      }}
      // Once the author writes here, a double click means a word. The one that has opened this box means the card.
      onDoubleClick={(event) => isPressedAnew.current && event.stopPropagation()}
      {...draft}
      onBlur={() => {
        draft.onBlur();
        onLeave();
      }}
      onKeyDown={closeOnEscape(onClose)}
    />
  );
}
