import { type BinderNode, MAX_SYNOPSIS } from "@marlevo/core";
import { classes, TextArea, useCaretAtEnd } from "@marlevo/kit";
import { useRef, useState } from "react";
import { useBoxInPlace } from "../../components/useBoxInPlace";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";

interface OfNode {
  readonly node: BinderNode;
}

/** The synopsis of a node, which is written where it is read. */
export function CardSynopsis({ node }: OfNode) {
  const [step, setStep] = useState<"reading" | "writing" | "refused">("reading");
  if (step === "writing")
    return <SynopsisBox node={node} onDone={(isKept) => setStep(isKept ? "reading" : "refused")} />;
  return (
    <button
      type="button"
      // biome-ignore lint/a11y/noAutofocus: Escape leaves the keyboard where it was
      autoFocus={step === "refused"}
      className={classes("mlv-cork__synopsis", node.synopsis ? "mlv-snippet" : "mlv-to-come")}
      onClick={() => setStep("writing")}
    >
      {node.synopsis ?? t("cork.noSynopsis")}
    </button>
  );
}

function SynopsisBox({ node, onDone }: OfNode & { readonly onDone: (isKept: boolean) => void }) {
  const { id, title } = node;
  const [before] = useState(node.synopsis ?? ""); // unchanged, it must not take the place of one from another computer
  const { setNodeInfo } = useController();
  const isPressedAnew = useRef(false);
  const { box } = useBoxInPlace<HTMLTextAreaElement>((text) => {
    if (text !== null && text !== before) setNodeInfo(id, { synopsis: text });
    onDone(text !== null);
  });
  useCaretAtEnd(box.ref);
  return (
    <TextArea
      rows={5}
      maxLength={MAX_SYNOPSIS}
      className="mlv-cork__synopsis-box mlv-snippet"
      aria-label={t("cork.editSynopsis", { title })}
      defaultValue={before}
      onMouseDown={({ detail }) => {
        isPressedAnew.current ||= detail === 1;
      }}
      // Once the author writes here, a double click means a word. The one that has opened this box means the card.
      onDoubleClick={(event) => isPressedAnew.current && event.stopPropagation()}
      {...box}
    />
  );
}
