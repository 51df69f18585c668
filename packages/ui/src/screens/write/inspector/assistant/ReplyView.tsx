import { type AssistantReply, formatCount, type LoreContext } from "@marlevo/core";
import { Button, focusNeighbour, Links, takeFreeKeyboard } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import type { MouseEvent } from "react";
import type { DocRange } from "../../../../editor/findHighlight";
import { replaceFragment } from "../../../../editor/passages";
import { t } from "../../../../i18n/t";

export interface AssistantResult {
  readonly reply: AssistantReply;
  /** What went along of the author's world. */
  readonly lore: LoreContext["stats"] | null;
  /** How many letters of the author's left the computer. */
  readonly sent: number;
  /** Where they stand in the scene. */
  readonly range: DocRange;
  /** What became of the suggestions, by their number. */
  readonly done: Readonly<Record<number, "applied" | "failed" | "dismissed">>;
}

interface ReplyViewProps {
  readonly editor: Editor | null;
  readonly result: AssistantResult;
  readonly onChange: (result: AssistantResult) => void;
}

export function ReplyView({ editor, result, onChange }: ReplyViewProps) {
  const { reply, lore, sent, range, done } = result;
  const { refused, summary, answer, suggestions, notes, dropped } = reply;
  const isClean = reply.task === "correct" && !refused && suggestions.length === 0;

  function apply(index: number): void {
    const suggestion = suggestions[index];
    if (!editor || !suggestion) return;
    const moved = replaceFragment(editor, suggestion, range);
    onChange({ ...result, range: moved ?? range, done: { ...done, [index]: moved ? "applied" : "failed" } });
  }

  function dismiss(index: number, { currentTarget }: MouseEvent): void {
    focusNeighbour(currentTarget.closest("li"));
    onChange({ ...result, done: { ...done, [index]: "dismissed" } });
  }

  return (
    <div className="mlv-assistant__reply" aria-live="polite">
      {refused && <p role="status">{refused}</p>}
      {summary && <p>{summary}</p>}
      {answer && <p className="mlv-assistant__answer">{answer}</p>}
      {isClean && <p>{t("assistant.nothingFound")}</p>}
      {suggestions.length > 0 && (
        <ul>
          {suggestions.map(({ original, replacement, reason }, index) => {
            const state = done[index];
            if (state === "dismissed") return null;
            const change = `«${original}» → «${replacement}»`;
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: a suggestion is known by its number
              <li key={index}>
                <p className="mlv-diff mlv-snippet">
                  <span>
                    <del>{original}</del> <span aria-hidden="true">→</span> <ins>{replacement}</ins>
                  </span>
                </p>
                {reason && <p className="mlv-small">{reason}</p>}
                {state === "failed" && <p role="alert">{t("assistant.cannotApply")}</p>}
                {state === "applied" ? (
                  <p className="mlv-small" tabIndex={-1} ref={takeFreeKeyboard}>
                    <b>{t("assistant.applied")}</b>
                  </p>
                ) : (
                  <Links>
                    <Button
                      kind="link"
                      aria-label={`${t("assistant.apply")} — ${change}`}
                      disabled={!editor}
                      onClick={() => apply(index)}
                    >
                      {t("assistant.apply")}
                    </Button>
                    <Button
                      kind="link"
                      aria-label={`${t("assistant.dismiss")} — ${change}`}
                      onClick={(event) => dismiss(index, event)}
                    >
                      {t("assistant.dismiss")}
                    </Button>
                  </Links>
                )}
              </li>
            );
          })}
        </ul>
      )}
      {notes.map(({ title, detail }) => (
        <div key={title + detail}>
          <p className="mlv-label">{title}</p>
          <p>{detail}</p>
        </div>
      ))}
      {dropped > 0 && <p className="mlv-small">{t("assistant.dropped", { count: dropped })}</p>}
      {!refused && (sent > 0 || lore) && (
        <p className="mlv-small">
          {t("assistant.sent", { count: formatCount(sent) })}
          {lore && ` · ${t("assistant.sentLore", lore)}`}
        </p>
      )}
    </div>
  );
}
