/*
 * Shows the result of a scan before anything is imported: the folder, how much would come in, what
 * is left out, and then the settings and the list of files. What is left out appears even when no
 * file can be imported, since it may be the explanation. Settings and list need at least one file.
 * Choices go through the controller and come back as a new importer state in the props.
 */
import { Button } from "@marlevo/kit";
import { t } from "../../i18n/t";
import type { ImporterState } from "../../state/projectState";
import { useController } from "../../state/useProject";
import { ImportFileList } from "./ImportFileList";
import { ImportSettingsForm } from "./ImportSettingsForm";
import { LeftOut } from "./LeftOut";

/** What would come in, and the author's choices about it. */
export function ImportPreview(importer: Extract<ImporterState, { step: "preview" }>) {
  const { setAllIncluded } = useController().importer;
  const { folder, scan, excluded, settings } = importer;
  const { files, skipped, totals } = scan;
  // The status line joins up to two parts. The count of files leaves out the excluded ones;
  // without folders the second part is false, and the filter drops it before the join.
  return (
    <>
      <div>
        <p className="mlv-small">{t("import.readOnly")}</p>
        <p className="mlv-cut" title={folder}>
          <b>{t("import.folderLabel")}</b>: {folder}
        </p>
        <p role="status">
          {files.length === 0
            ? t("import.nothing")
            : [
                t("import.previewFiles", { count: files.length - excluded.size }),
                totals.folders > 0 && t("import.previewFolders", { count: totals.folders }),
              ]
                .filter(Boolean)
                .join(" ")}
        </p>
      </div>
      {skipped.length > 0 && (
        <div>
          <LeftOut title={t("import.skippedTitle")} folder={scan.rootPath} skipped={skipped} withExtensions />
        </div>
      )}
      {files.length > 0 && (
        <>
          <ImportSettingsForm settings={settings} />
          <section>
            <div className="mlv-import__heading">
              <h3>{t("import.files")}</h3>
              <Button kind="link" onClick={() => setAllIncluded(true)}>
                {t("import.includeAll")}
              </Button>
              <Button kind="link" onClick={() => setAllIncluded(false)}>
                {t("import.includeNone")}
              </Button>
            </div>
            <ImportFileList {...importer} />
          </section>
        </>
      )}
    </>
  );
}
