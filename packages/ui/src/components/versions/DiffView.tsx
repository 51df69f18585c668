import { type ContentDiff, type DiffBlock, type DiffPart, formatCount } from "@marlevo/core";
import type { ClipboardEvent } from "react";
import { t } from "../../i18n/t";
import type { Answer } from "../../state/useAnswer";
import "./DiffView.css";

export interface DiffViewProps {
  /** null while the two texts are being compared. */
  readonly diff: Answer<ContentDiff> | null;
  /** Whose words say what the marks mean: of an older text beside today's, of one that may come back, or of two devices. */
  readonly words?: "versions" | "recover" | "conflicts";
}

/** What differs between two texts, as prose. Paragraphs that are the same shrink to a line. */
export function DiffView({ diff, words = "versions" }: DiffViewProps) {
  if (!diff) return <Outcome>{t("versions.comparing")}</Outcome>;
  if ("failure" in diff) return <p role="alert">{t("versions.compareFailed")}</p>;
  const { blocks, changedBlocks, addedWords, removedWords, isSameFormat } = diff.value;
  const marks = words === "conflicts" ? words : "versions";
  if (changedBlocks === 0) return <Outcome>{t(`${marks}.${isSameFormat ? "same" : "sameWords"}`)}</Outcome>;
  return (
    <div className="mlv-diff" onCopy={copyOlder}>
      <Outcome>
        {t(`${words}.summary`, {
          blocks: formatCount(changedBlocks),
          added: formatCount(addedWords),
          removed: formatCount(removedWords),
        })}
      </Outcome>
      <p className="mlv-small">{t(`${words}.legend`)}</p>
      {itemsOf(blocks).map((item, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two paragraphs may read the same, and none ever moves
        <Item key={place} item={item} marks={marks} today={TODAY[words]} />
      ))}
    </div>
  );
}

/**
 * Whoever copies a paragraph here wants it as it was, without what the scene says today. It goes as plain words: struck through,
 * as they are here, they would be left out of the text that they are pasted into.
 */
function copyOlder(event: ClipboardEvent): void {
  const copied = getSelection()?.getRangeAt(0).cloneContents();
  if (!copied) return;
  for (const other of copied.querySelectorAll(".mlv-diff__mark, .mlv-diff__today")) other.remove();
  const paragraphs = [...copied.querySelectorAll(".mlv-diff__text")].map(({ textContent }) => textContent);
  const words = paragraphs.filter(Boolean).join("\n") || copied.textContent;
  if (words === "") return; // nothing but today's text is selected, or nothing at all
  event.clipboardData.setData("text/plain", words);
  event.preventDefault();
}

function Outcome({ children }: { readonly children: string }) {
  return (
    <p role="status" className="mlv-small">
      {children}
    </p>
  );
}

/** A paragraph that differs, or how many in a row don't. */
function itemsOf(blocks: readonly DiffBlock[]): readonly (DiffBlock | number)[] {
  const items: (DiffBlock | number)[] = [];
  for (const block of blocks) {
    const last = items.at(-1);
    if (block.kind !== "same") items.push(block);
    else if (typeof last === "number") items[items.length - 1] = last + 1;
    else items.push(1);
  }
  return items;
}

interface ItemProps {
  readonly item: DiffBlock | number;
  readonly marks: "versions" | "conflicts";
  readonly today: DiffPart["kind"] | undefined;
}

function Item({ item, marks, today }: ItemProps) {
  if (typeof item === "number") return <p className="mlv-small">{t("versions.unchanged", { count: item })}</p>;
  return (
    <p className="mlv-snippet mlv-diff__text">
      {item.kind === "added" && <span className="mlv-diff__mark">{t(`${marks}.addedMark`)} </span>}
      {item.kind === "removed" && <span className="mlv-diff__mark">{t(`${marks}.removedMark`)} </span>}
      {phrasesOf(item.parts).map(({ kind, text }, place) => {
        const Mark = MARKS[kind];
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          <Mark key={place} className={kind === today ? "mlv-diff__today" : undefined}>
            {text}
          </Mark>
        );
      })}
    </p>
  );
}

/** What only today's text has. Of two devices neither has the older one. */
const TODAY = { versions: "added", recover: "removed", conflicts: undefined } as const;

const MARKS = { same: "span", added: "ins", removed: "del" } as const;

/** Words that change side by side are read as one phrase that went and one that came, not word after word. */
function phrasesOf(parts: readonly DiffPart[]): readonly DiffPart[] {
  const phrases: DiffPart[] = [];
  let [removed, added] = ["", ""];

  function end(text: string): void {
    const space = removed.endsWith(" ") && added.endsWith(" ") ? " " : ""; // it stayed
    phrases.push({ kind: "removed", text: removed.slice(0, removed.length - space.length) });
    phrases.push({ kind: "added", text: added.slice(0, added.length - space.length) });
    phrases.push({ kind: "same", text: space + text });
    [removed, added] = ["", ""];
  }

  for (const { kind, text } of parts) {
    const isBetween = kind === "same" && text.trim() === "" && removed !== "" && added !== "";
    if (kind === "removed" || isBetween) removed += text;
    if (kind === "added" || isBetween) added += text;
    if (kind === "same" && !isBetween) end(text);
  }
  end("");
  return phrases.filter(({ text }) => text !== "");
}
