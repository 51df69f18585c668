import type { BinderNode } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useWorkspace } from "../../state/workspace";

export interface ExportFichasProps {
  /** Of the section they are in. */
  readonly name: string;
  readonly fichas: readonly BinderNode[];
}

/** Offers the fichas of a section for a Word document, whatever a filter shows of them. */
export function ExportFichas({ name, fichas }: ExportFichasProps) {
  if (fichas.length === 0) return null;

  function open(): void {
    const { setExportScope, setExportOpen } = useWorkspace.getState();
    setExportScope({ label: name, title: name, sceneIds: fichas.map(({ id }) => id) });
    setExportOpen(true);
  }

  return (
    <Button title={t("exportScenes.loreHint")} onClick={open}>
      {t("exportScenes.button")}
    </Button>
  );
}
