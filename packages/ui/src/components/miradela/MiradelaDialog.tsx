/*
 * Lets a signed-in author publish chosen manuscript scenes as chapters, manage who reads them and
 * see the reactions. `MiradelaDialog` picks between nothing, a request to sign in and `Showcase`,
 * which loads the state of the work at each opening and shares it with the three tabs. The form is
 * that state with the author's unpublished edits laid over it. Publishing and changes to readers
 * return a new state, which replaces the loaded one.
 */
import {
  type CloudHost,
  type CloudStatus,
  findRoot,
  type MiradelaWorkState,
  type ProjectManifest,
  reasonOf,
  textNodesInOrder,
} from "@marlevo/core";
import { Button, Dialog, Tabs } from "@marlevo/kit";
import { useEffect, useId, useState } from "react";
import { t } from "../../i18n/t";
import { useCloudHost, useCloudStore } from "../../state/cloud";
import type { Answer } from "../../state/useAnswer";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { FeedbackLine } from "../cloud/FeedbackLine";
import { done, failed, useOperation } from "../cloud/useOperation";
import { Question } from "../Question";
import "./MiradelaDialog.css";
import { PulseTab } from "./PulseTab";
import { ReadersTab } from "./ReadersTab";
import { readChapters } from "./readChapters";
import { WorkTab } from "./WorkTab";
import { BETA_CAP, BETA_DAYS, type WorkForm, workFormOf } from "./workForm";

/** Shows chapters of the open book to readers whom the author chooses. What was typed stays until it is published. */
export function MiradelaDialog() {
  const cloud = useCloudHost();
  const project = useProject((state) => state.manifest);
  const account = useCloudStore((state) => state.status);
  const isOpen = useWorkspace((state) => state.miradelaOpen);
  if (!cloud || !project) return null;
  // `Showcase` is mounted even while closed, which keeps typed edits from one opening to the next.
  // The `uid` as key drops them when another account signs in.
  if (account?.signedIn)
    return <Showcase key={account.uid} cloud={cloud} project={project} account={account} isOpen={isOpen} />;
  // While the status is not yet known, `account` is empty and counts as configured; only an
  // explicit false shows the other text.
  return isOpen && <SignInFirst isConfigured={account?.isConfigured !== false} />;
}

const close = () => useWorkspace.getState().setMiradelaOpen(false);

function SignInFirst({ isConfigured }: { readonly isConfigured: boolean }) {
  // Closes this dialog before the account one opens, so the two do not lie over each other.
  function openAccount(): void {
    close();
    useWorkspace.getState().setCloudOpen(true);
  }
  return (
    <Dialog title={t("miradela.title")} width={680} closeText={t("miradela.close")} onClose={close}>
      <p className="mlv-muted">{t(isConfigured ? "miradela.signInFirst" : "cloud.notConfigured")}</p>
      {isConfigured && (
        <Button kind="primary" onClick={openAccount}>
          {t("miradela.openAccount")}
        </Button>
      )}
    </Dialog>
  );
}

interface ShowcaseProps {
  readonly cloud: CloudHost;
  readonly project: ProjectManifest;
  readonly account: CloudStatus;
  readonly isOpen: boolean;
}

function Showcase({ cloud, project, account, isOpen }: ShowcaseProps) {
  const controller = useController();
  const operation = useOperation();
  // `operation` also goes whole to the readers tab, so one busy state and one feedback line serve
  // publishing and access changes alike.
  const { isBusy, feedback, tell, run } = operation;
  const formId = useId();
  const [tab, setTab] = useState<"work" | "readers" | "pulse">("work");
  // Holds only the fields that were changed. The others keep following the loaded work and the
  // project.
  const [edits, setEdits] = useState<Partial<WorkForm>>({});
  // Null until the first load ends, then either a `value` or a `failure`. A `value` of null is a
  // good answer too: there is no work yet.
  const [answer, setAnswer] = useState<Answer<MiradelaWorkState | null> | null>(null);
  // Raised by the retry button merely to run the loading effect again.
  const [round, setRound] = useState(0);
  const [isAsking, setAsking] = useState(false);
  const workId = project.id;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another round asks again
  useEffect(() => {
    if (!isOpen) return;
    // An answer that arrives after closing, or after a newer request, is dropped instead of
    // overwriting the state.
    let isWanted = true;
    const take = (next: Answer<MiradelaWorkState | null>) => isWanted && setAnswer(next);
    cloud.miradelaLoadState(workId).then(
      (value) => take({ value }),
      (error) => take({ failure: reasonOf(error) }),
    );
    return () => {
      isWanted = false;
    };
  }, [cloud, workId, isOpen, round]);

  // Must stay below the hooks, which have to run in the same order whether the dialog is open or
  // not.
  if (!isOpen) return null;

  // Null while loading, after a failure and for a work that does not exist; where the difference
  // matters, `answer` itself is asked.
  const work = answer && "value" in answer ? answer.value : null;
  const setWork = (value: MiradelaWorkState) => setAnswer({ value });
  const scenes = textNodesInOrder(project.binder, findRoot(project.binder, "manuscript").id);
  // The edits come last so that they win over the derived values. An edit to an empty string wins
  // as well, and is replaced by a default only when publishing.
  const form = {
    ...workFormOf(
      work,
      project,
      account,
      scenes.map(({ id }) => id),
    ),
    ...edits,
  };
  // Filtering the scenes, not mapping the ids, keeps the manuscript's order and leaves out ids
  // whose scene is gone.
  const chosen = scenes.filter(({ id }) => form.chapterIds.includes(id));

  async function publish() {
    if (chosen.length === 0) return failed(t("miradela.noneChosen"));
    const chapters = await readChapters(controller, chosen);
    // The ids are taken out because the chapters themselves are sent.
    const { chapterIds: _, ...said } = form;
    // Texts are trimmed, and a blank title, author or synopsis gets a fallback; a blank series
    // stays blank. With `||`, a cap or number of days of 0 also becomes the default.
    const published = await cloud.miradelaPublish({
      ...said,
      workId,
      title: form.title.trim() || project.title,
      authorName: form.authorName.trim() || t("miradela.defaultAuthor"),
      series: form.series.trim(),
      synopsis: form.synopsis.trim() || t("miradela.defaultSynopsis"),
      betaCap: form.betaCap || BETA_CAP,
      betaDays: form.betaDays || BETA_DAYS,
      ebookPrice: 0,
      sampleParagraphs: chapters[0]?.paragraphs.slice(0, SAMPLE_PARAGRAPHS) ?? [],
      chapters,
    });
    // Reached only if the publishing succeeded; a rejection leaves both the old state and the
    // edits in place.
    setWork(published);
    // Each change makes a new `edits` object, so the same object means that nothing was typed
    // since the click. Otherwise the edits stay, those just published among them.
    setEdits((latest) => (latest === edits ? {} : latest)); // the author may have gone on typing
    return done(t(`miradela.published.${form.visibility}`, { chapters: chapters.length }));
  }

  function startPublishing(): void {
    setAsking(false);
    // `run` receives the function itself together with the text for a failure.
    void run(publish, t("miradela.publishFailed"));
  }

  // Forgets the open question and the feedback, not the edits.
  function closeAndForget(): void {
    setAsking(false);
    tell(null);
    close();
  }

  // The actions exist only once the work is loaded and on the first tab, whose form the submit
  // button reaches through `formId`. If the project belongs to another account and the work is not
  // published yet, the submit first brings up the question; later updates go straight through.
  return (
    <Dialog
      title={t("miradela.title")}
      hint={feedback && <FeedbackLine feedback={feedback} />}
      width={680}
      closeText={t("miradela.close")}
      onClose={closeAndForget}
      actions={
        answer &&
        "value" in answer &&
        tab === "work" &&
        (isAsking ? (
          <Question
            text={t("miradela.otherAccount", { email: account.email ?? "" })}
            no={t("cloud.cancel")}
            yes={t("miradela.otherAccountYes")}
            onYes={startPublishing}
            onNo={() => setAsking(false)}
          />
        ) : (
          <Button type="submit" form={formId} kind="primary" disabled={isBusy}>
            {t(isBusy ? "miradela.publishing" : work?.published ? "miradela.update" : "miradela.publish")}
          </Button>
        ))
      }
    >
      {!answer && <p role="status">{t("miradela.loading")}</p>}
      {answer && "failure" in answer && (
        <>
          <p role="alert">{answer.failure}</p>
          <Button onClick={() => setRound(round + 1)}>{t("miradela.retry")}</Button>
        </>
      )}
      {answer && "value" in answer && (
        <Tabs
          label={t("miradela.tabs")}
          className="mlv-dialog-tabs"
          tabs={[
            { value: "work", text: t("miradela.workTab") },
            { value: "readers", text: t("miradela.readersTab", { count: work?.readers.length ?? 0 }) },
            { value: "pulse", text: t("miradela.pulseTab") },
          ]}
          value={tab}
          onChange={setTab}
        >
          {tab === "work" && (
            <WorkTab
              id={formId}
              form={form}
              scenes={scenes}
              onChange={(change) => setEdits({ ...edits, ...change })}
              onSubmit={() => (account.isOfOtherAccount && !work?.published ? setAsking(true) : startPublishing())}
            />
          )}
          {tab === "readers" && (
            <ReadersTab
              cloud={cloud}
              workId={workId}
              work={work}
              chosenIds={chosen.map(({ id }) => id)}
              operation={operation}
              onWork={setWork}
            />
          )}
          {tab === "pulse" && <PulseTab pulse={work?.pulse ?? []} />}
        </Tabs>
      )}
    </Dialog>
  );
}

/**
 * Taken from the first chosen chapter; a shorter one gives all it has.
 */
const SAMPLE_PARAGRAPHS = 4;
