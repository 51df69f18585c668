/*
 * Lists the account's projects that aren't deleted and brings the chosen one down to this
 * computer. A click runs `open` as the shared operation: it pulls the project, opens the path it
 * gets and tells the parent. If the pull fails because the book's folder is lost, the error's text
 * becomes a question, and a yes starts the same path again with `isAgain` set.
 */
import type { CloudProjectSummary } from "@marlevo/core";
import { Button, DialogBlock } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { isNamed } from "../../state/project/failure";
import { useAnswer } from "../../state/useAnswer";
import { useController } from "../../state/useProject";
import { Question } from "../Question";
import type { AccountProps } from "./AccountView";
import { done } from "./useOperation";

/** The books of the account, to go on with on this computer. */
export function StoredProjects(props: AccountProps & { readonly onOpened: () => void }) {
  const { cloud, account, operation, onOpened } = props;
  const { openRecent } = useController();
  const [lost, ask] = useState<{ readonly project: CloudProjectSummary; readonly text: string } | null>(null);
  // A missing date parses to NaN, which `|| 0` turns into a plain number.
  const lastSync = Date.parse(account.sync.lastSyncedAt ?? "") || 0; // it may have brought a book up
  const projects = useAnswer(account.uid ?? "", cloud.cloudListProjects, lastSync);
  // The hooks stay above these early returns, since React needs them in the same order at each
  // render.
  if (!projects) return null;
  if ("failure" in projects) {
    return (
      <DialogBlock title={t("cloud.stored")}>
        <p role="alert">{t("cloud.storedFailed", { message: projects.failure })}</p>
      </DialogBlock>
    );
  }
  const living = projects.value.filter(({ deletedAt }) => deletedAt === null);
  if (living.length === 0) return null;

  async function open(project: CloudProjectSummary, isAgain: boolean) {
    const { projectId, title } = project;
    operation.tell(done(t("cloud.pulling", { title })));
    try {
      const pulled = await cloud.cloudPullProject(projectId, title, isAgain);
      // Without a result nothing is opened and `onOpened` isn't called.
      if (pulled) {
        await openRecent(pulled.path);
        onOpened();
      }
    } catch (error) {
      // Other errors go on to `operation.run`, which has the general failure text.
      if (!isNamed(error, "LostFolderError")) throw error;
      ask({ project, text: error.message });
    }
    return null;
  }

  function startOpening(project: CloudProjectSummary, isAgain = false): void {
    // An earlier question would otherwise stay on screen during the new pull.
    ask(null);
    void operation.run(() => open(project, isAgain), t("cloud.pullFailed"));
  }

  return (
    <DialogBlock title={t("cloud.stored")}>
      <ul className="mlv-stored">
        {living.map((project) => (
          <li key={project.projectId}>
            <span className="mlv-own mlv-cut" title={project.title}>
              {project.title}
            </span>
            <Button
              kind="link"
              aria-label={t("cloud.pullNamed", { title: project.title })}
              disabled={operation.isBusy}
              onClick={() => startOpening(project)}
            >
              {t("cloud.pull")}
            </Button>
          </li>
        ))}
      </ul>
      {lost && (
        <Question
          text={lost.text}
          no={t("cloud.cancel")}
          yes={t("cloud.pullAgain")}
          onYes={() => startOpening(lost.project, true)}
          onNo={() => ask(null)}
        />
      )}
    </DialogBlock>
  );
}
