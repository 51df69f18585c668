import { type BinderNode, MAX_SYNOPSIS } from "@marlevo/core";
import { classes, closeOnEscape, PROSE_WAITS_MS, TextArea, useCaretAtEnd, useDraft } from "@marlevo/kit";
import { useRef, useState } from "react";
import { t } from "../../i18n/t";
import { useKeptOpen } from "../../state/useKeptOpen";
import { useController } from "../../state/useProject";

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

function SynopsisBox({ node: { id, title, synopsis = "" }, onLeave, onClose }: SynopsisBoxProps) {
  const { setNodeInfo } = useController();
  useKeptOpen("outline", id);
  const isPressedAnew = useRef(false);
  const draft = useDraft<HTMLTextAreaElement>(
    synopsis,
    (typed) => setNodeInfo(id, { synopsis: typed }),
    PROSE_WAITS_MS,
  );
  useCaretAtEnd(draft.ref);
  return (
    <TextArea
      rows={5}
      maxLength={MAX_SYNOPSIS}
      className="mlv-cork__synopsis-box mlv-snippet"
      aria-label={t("cork.editSynopsis", { title })}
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
