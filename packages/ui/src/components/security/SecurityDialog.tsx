/*
 * Puts together the security dialog: where the project lies, its backups, and an export to Word.
 * The workspace state says whether it is open and the project state supplies the manifest; without
 * either, nothing is drawn. The recovery dialog is a sibling of the main one, opened from the
 * backup block and closed on its own, so the author returns to the dialog beneath.
 */
import { bookChoices, type DocxExportResult, type ExportFailure, type ProjectManifest } from "@marlevo/core";
import { Button, Dialog, DialogBlock, Links } from "@marlevo/kit";
import { useEffect, useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { BookSelect } from "../export/BookSelect";
import { MadeCopy } from "../export/MadeCopy";
import { BackupBlock } from "./BackupBlock";
import { RecoverDialog } from "./RecoverDialog";
import "./SecurityDialog.css";

/** All that keeps a book from depending on a single disk. */
export function SecurityDialog() {
  const isOpen = useWorkspace((state) => state.securityOpen);
  const project = useProject((state) => state.manifest);
  // The body is mounted anew at each opening, so its effect loads the security state again and an
  // earlier export outcome is gone.
  return isOpen && project && <SecurityBody project={project} />;
}

function SecurityBody({ project }: { readonly project: ProjectManifest }) {
  const { security } = useController();
  const [isRecovering, setRecovering] = useState(false);
  // `void` drops the result of `load`, because React takes what an effect returns for its cleanup
  // function.
  useEffect(() => void security.load(), [security]);
  return (
    <>
      <Dialog
        title={t("security.title")}
        width={680}
        closeText={t("security.close")}
        onClose={() => useWorkspace.getState().setSecurityOpen(false)}
      >
        <DialogBlock title={t("security.whereTitle")}>
          <p className="mlv-muted">{t("security.whereBody")}</p>
          <Links>
            <Button kind="link" onClick={() => void security.reveal("project")}>
              {t("security.showProject")}
            </Button>
          </Links>
        </DialogBlock>
        <BackupBlock onRecover={() => setRecovering(true)} />
        <ExportBlock project={project} />
      </Dialog>
      {isRecovering && <RecoverDialog onClose={() => setRecovering(false)} />}
    </>
  );
}

function ExportBlock({ project }: { readonly project: ProjectManifest }) {
  const { security } = useController();
  // The first choice is left out, and the select gets the remaining ones as its books.
  const [, ...books] = bookChoices(project.binder);
  const [bookId, setBookId] = useState("");
  const [outcome, setOutcome] = useState<"none" | "working" | "cancelled" | DocxExportResult | ExportFailure>("none");

  async function run(): Promise<void> {
    setOutcome("working");
    // An export without a result is kept as "cancelled" and not as "none". No copy is shown for
    // it, but the button that replaces the disabled one still takes the focus, since `autoFocus`
    // asks for any outcome other than "none".
    setOutcome((await security.exportDocx(bookId || null)) ?? "cancelled");
  }

  return (
    <DialogBlock title={t("security.exportTitle")}>
      <p className="mlv-muted">{t("security.exportBody")}</p>
      <div className="mlv-security__export">
        <BookSelect label={t("security.exportWhat")} books={books} value={bookId} onChange={setBookId} />
        <Button
          key={String(outcome === "working")} // as with the copy
          autoFocus={outcome !== "none"}
          disabled={outcome === "working"}
          onClick={() => void run()}
        >
          {t(outcome === "working" ? "security.exporting" : "security.exportButton")}
        </Button>
      </div>
      <MadeCopy outcome={typeof outcome === "object" ? outcome : null} />
    </DialogBlock>
  );
}
