/*
 * Exports the glossary to Word, with all words or only the defined ones, and keeps the last result
 * to tell of it in a status line.
 */
import type { DocxExportResult, Exported } from "@marlevo/core";
import { MenuButton } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";

/** Makes a Word table of the glossary, and says where it went. */
export function ExportGlossary({ disabled }: { readonly disabled: boolean }) {
  const { security } = useController();
  // Null until an export gives a result, and the status line is empty as long.
  const [made, setMade] = useState<Exported<DocxExportResult>>(null);

  async function run(onlyDefined: boolean): Promise<void> {
    const result = await security.exportGlossaryDocx({ onlyDefined });
    // Without a result the message of the export before stays as it is. A failure is a result too,
    // and its own text is shown.
    if (result) setMade(result);
  }

  // The status line is there from the start, even when empty, because screen readers announce
  // changes more reliably in a region that is already on the page.
  return (
    <>
      <p role="status" className="mlv-small mlv-glossary-view__made">
        {made &&
          ("failure" in made ? made.failure : t("glossary.export.done", { count: made.scenes, path: made.path }))}
      </p>
      <MenuButton
        className="mlv-glossary-view__export"
        disabled={disabled}
        items={[
          { text: t("glossary.export.all"), onChoose: () => void run(false) },
          { text: t("glossary.export.defined"), onChoose: () => void run(true) },
        ]}
      >
        {t("glossary.export.button")}
      </MenuButton>
    </>
  );
}
