import { Button, Field, MarginSection, TextArea } from "@marlevo/kit";
import { useRef, useState } from "react";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";

/** Takes the author's categories to another project, as a text. */
export function ShareSection() {
  return (
    <MarginSection title={t("lore.categories.shareTitle")}>
      <p className="mlv-muted">{t("lore.categories.shareIntro")}</p>
      <CopyMine />
      <BringOthers />
    </MarginSection>
  );
}

function CopyMine() {
  const { lore } = useController();
  const [copy, setCopy] = useState<{ readonly text: string; readonly isOnClipboard: boolean } | null>(null);
  const box = useRef<HTMLTextAreaElement>(null);

  async function copyMine(): Promise<void> {
    const text = lore.exportText();
    setCopy({ text, isOnClipboard: false });
    try {
      await navigator.clipboard.writeText(text);
      setCopy({ text, isOnClipboard: true });
    } catch {
      requestAnimationFrame(() => box.current?.select()); // ready to be copied by hand
    }
  }

  return (
    <>
      <Button onClick={() => void copyMine()}>{t("lore.categories.copyMine")}</Button>
      {copy && (
        <div>
          <TextArea
            ref={box}
            readOnly
            rows={5}
            aria-label={t("lore.categories.textLabel")}
            value={copy.text}
            onFocus={(event) => event.currentTarget.select()}
          />
          <p role="status" className="mlv-small">
            {t(copy.isOnClipboard ? "lore.categories.copied" : "lore.categories.copyByHand")}
          </p>
        </div>
      )}
    </>
  );
}

function BringOthers() {
  const { lore } = useController();
  const [pasted, setPasted] = useState("");
  const [result, setResult] = useState<ReturnType<typeof lore.importText> | null>(null);
  const problem = result && "error" in result ? result.error : undefined;

  function bring(): void {
    const answer = lore.importText(pasted);
    setResult(answer);
    if (!("error" in answer)) setPasted("");
  }

  return (
    <>
      <Field label={t("lore.categories.importLabel")} error={problem}>
        <TextArea
          rows={4}
          placeholder={t("lore.categories.importPlaceholder")}
          value={pasted}
          onChange={(event) => setPasted(event.target.value)}
        />
      </Field>
      <Button disabled={pasted.trim() === ""} onClick={bring}>
        {t("lore.categories.import")}
      </Button>
      {result && !("error" in result) && <p role="status">{reportOf(result)}</p>}
    </>
  );
}

function reportOf({
  added,
  skipped,
}: {
  readonly added: readonly string[];
  readonly skipped: readonly string[];
}): string {
  const brought =
    added.length > 0
      ? t("lore.categories.imported", { count: added.length, names: added.join(", ") })
      : t("lore.categories.importedNone");
  return skipped.length > 0 ? `${brought} ${t("lore.categories.skipped", { names: skipped.join(", ") })}` : brought;
}
