/*
 * Draws the import dialog for whichever step the importer state is in, and nothing while there is
 * no importer. The state is read from the project and the actions come from the controller's
 * importer, so the components here keep no state of their own. The step chooses the body and the
 * buttons in two separate switches, which have to stay in accord.
 */
import { Button, Dialog, ProgressBar } from "@marlevo/kit";
import type { ReactNode } from "react";
import { t } from "../../i18n/t";
import type { ImporterState } from "../../state/projectState";
import { useController, useProject } from "../../state/useProject";
import "./ImportDialog.css";
import { ImportPreview } from "./ImportPreview";
import { ImportReportView } from "./ImportReportView";
import { pathBelow } from "./pathBelow";

/** Brings in a folder of texts written elsewhere: what is in it, how it comes in, and what came of it. */
export function ImportDialog() {
  const importer = useProject((state) => state.importer);
  const { close } = useController().importer;
  if (!importer) return null;
  // While the import runs onClose is undefined, so Escape leaves the dialog open and the way out
  // is the button that cancels.
  return (
    <Dialog
      title={t(importer.step === "report" ? "import.reportTitle" : "import.title")}
      width={680}
      className="mlv-import"
      onClose={importer.step === "running" ? undefined : close}
      actions={<Actions importer={importer} />}
    >
      {viewOf(importer)}
    </Dialog>
  );
}

function viewOf(importer: ImporterState): ReactNode {
  switch (importer.step) {
    case "scanning":
      return <p role="status">{t("import.scanning")}</p>;
    case "preview":
      return <ImportPreview {...importer} />;
    case "running":
      return <Running {...importer} />;
    case "report":
      return <ImportReportView result={importer.result} />;
    case "failed":
      return (
        <p role="alert">
          <b>{t("import.failed")}</b>: {importer.error}
        </p>
      );
  }
}

function Running({ scan, progress }: Extract<ImporterState, { step: "running" }>) {
  // Until the first progress arrives, the bar stands at 0 of the number of scanned files. The max
  // below is kept at 1 or more, so a total of 0 doesn't give the bar an empty range.
  const {
    processed: done,
    total,
    currentPath,
  } = progress ?? { processed: 0, total: scan.files.length, currentPath: null };
  const text = t("import.progress", { done, total });
  const path = currentPath === null ? "" : pathBelow(scan.rootPath, currentPath);
  return (
    <>
      <p role="status">{t("import.running")}</p>
      <ProgressBar label={text} value={done} max={Math.max(1, total)} text={text} />
      <p className="mlv-own mlv-cut mlv-import__current" title={path}>
        {path}
      </p>
    </>
  );
}

/** The keys take the keyboard along: it belongs to the main action of each step. */
function Actions({ importer }: { readonly importer: ImporterState }) {
  const { start, cancel, close } = useController().importer;
  switch (importer.step) {
    case "scanning":
      return <Button onClick={close}>{t("import.cancel")}</Button>;
    case "preview": {
      // Three scanned files with one excluded give 2. At 0 the start button is disabled.
      const count = importer.scan.files.length - importer.excluded.size;
      return (
        <>
          <Button onClick={close}>{t("import.cancel")}</Button>
          <Button key="start" kind="primary" autoFocus disabled={count === 0} onClick={start}>
            {t("import.start", { count })}
          </Button>
        </>
      );
    }
    // The key differs from that of the button before, so React mounts a new one; autoFocus acts on
    // mounting and would do nothing on a reused button.
    case "running":
      return (
        <Button key="stop" autoFocus onClick={cancel}>
          {t("import.cancelRunning")}
        </Button>
      );
    // Both a report and a failure end here, with nothing left but to close.
    default:
      return (
        <Button key="close" kind="primary" autoFocus onClick={close}>
          {t("import.close")}
        </Button>
      );
  }
}
