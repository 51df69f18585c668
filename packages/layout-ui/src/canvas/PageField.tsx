import { leaveOnEnter, TextInput } from "@marlevo/kit";
import { useState } from "react";
import "../fields/MeasureField.css";
import { useLabels } from "../workspace/labels";
import type { PageTurning } from "./usePageTurning";
import { clampPage } from "./zoom";

/** Goes to a page as soon as its number is typed. */
export function PageField({ turning, disabled }: { readonly turning: PageTurning; readonly disabled?: boolean }) {
  const { pageGo } = useLabels();
  const [typed, setTyped] = useState<string | null>(null);
  const { page, count, goTo } = turning;
  // The author may have turned the page elsewhere since.
  const isTyping = typed !== null && (typed === "" || clampPage(Number(typed) - 1, count) === page);
  return (
    <TextInput
      className="mlv-mm__input"
      inputMode="numeric"
      aria-label={pageGo}
      title={pageGo}
      disabled={disabled || count === 0}
      value={isTyping ? typed : count === 0 ? "" : String(page + 1)}
      onChange={({ target }) => {
        const text = target.value.replace(/\D/g, "");
        setTyped(text);
        if (text) goTo(Number(text) - 1);
      }}
      onFocus={({ target }) => target.select()}
      onBlur={() => setTyped(null)}
      onKeyDown={(press) => {
        if (press.key === "Enter") goTo(page); // the number may be that of the active page, scrolled out of sight
        leaveOnEnter(press);
      }}
    />
  );
}
