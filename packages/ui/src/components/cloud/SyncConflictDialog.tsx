/*
 * Shows the waiting sync conflicts, lets the author pick one and sends the choice to the cloud
 * host. The list is loaded on mount, again when the store's conflict count changes, and after each
 * choice. Both loading and choosing first call `settle`, so that pending edits are dealt with
 * before the cloud is asked. `active` is derived from the list and the picked id, and decides
 * which panes and buttons appear.
 */
import {
  type CloudHost,
  isSoundRecord,
  reasonOf,
  type SyncConflict,
  type SyncConflictChoice,
  standsBeside,
} from "@marlevo/core";
import { Button, Dialog } from "@marlevo/kit";
import { useEffect, useEffectEvent, useState } from "react";
import { t } from "../../i18n/t";
import { useCloudHost, useCloudStore } from "../../state/cloud";
import type { Answer } from "../../state/useAnswer";
import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { ConflictDetail, type ConflictView } from "./ConflictDetail";
import { ConflictList } from "./ConflictList";
import { FeedbackLine } from "./FeedbackLine";
import { nameOfConflict } from "./nameOfConflict";
import "./SyncConflictDialog.css";
import { done, useOperation } from "./useOperation";

/** Two devices changed the same thing. The author reads both and decides. */
export function SyncConflictDialog() {
  const cloud = useCloudHost();
  const isOpen = useWorkspace((state) => state.conflictsOpen);
  // Kept out here because `Conflicts` is unmounted on closing: the chosen view survives that,
  // while the list and the pick start anew.
  const [view, setView] = useState<ConflictView>("diff");
  return isOpen && cloud && <Conflicts cloud={cloud} view={view} onView={setView} />;
}

interface ConflictsProps {
  readonly cloud: CloudHost;
  readonly view: ConflictView;
  readonly onView: (view: ConflictView) => void;
}

function Conflicts({ cloud, view, onView }: ConflictsProps) {
  const { settle } = useController();
  const { isBusy, feedback, run } = useOperation();
  // Selects the number alone, so other changes of the status don't render the dialog again.
  const count = useCloudStore(({ status }) => status?.sync.conflictCount);
  const [answer, setAnswer] = useState<Answer<readonly SyncConflict[]> | null>(null);
  const [pickedId, setPickedId] = useState("");
  const conflicts = answer && "value" in answer ? answer.value : [];
  // Once a picked conflict is settled and gone from the list, the first remaining one takes its
  // place; with an empty list this is undefined.
  const active = conflicts.find(({ id }) => id === pickedId) ?? conflicts[0];

  async function load(): Promise<void> {
    await settle(); // the author sees what they wrote last
    // A refused request becomes a value too, so the dialog can show the reason instead of waiting
    // on.
    const next = await cloud.cloudListConflicts().then(
      (value) => ({ value }),
      (error) => ({ failure: reasonOf(error) }),
    );
    setAnswer(next);
  }

  // Lets the effect call the latest `load` without depending on it; as a dependency, a function
  // made anew at each render would load again each time.
  const loadNow = useEffectEvent(load);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a sync may find another one meanwhile
  useEffect(() => void loadNow(), [count]);

  function choose(conflict: SyncConflict, choice: SyncConflictChoice): void {
    void run(async () => {
      // Here, unlike in `load`, the result counts: if it is false, the conflict isn't resolved at
      // all.
      if (!(await settle())) throw new Error(t("conflicts.unsaved"));
      const { createdCopyNodeId } = await cloud.cloudResolveConflict(conflict.id, choice);
      // The list is fresh before the outcome is told. The message still uses the `conflict` passed
      // in, which may no longer be in that list.
      await load();
      return done(outcomeOf(conflict, choice, createdCopyNodeId !== undefined));
    }, t("conflicts.failed"));
  }

  return (
    <Dialog
      title={t("conflicts.title")}
      hint={
        <>
          {t("conflicts.hint")}
          <FeedbackLine feedback={feedback} />
        </>
      }
      className="mlv-conflicts"
      closeText={t("conflicts.close")}
      onClose={() => useWorkspace.getState().setConflictsOpen(false)}
      actions={
        active && (
          <>
            <Button kind="primary" disabled={isBusy} onClick={() => choose(active, "keep-local")}>
              {t("conflicts.keepLocal")}
            </Button>
            <Button disabled={isBusy} onClick={() => choose(active, "keep-cloud")}>
              {t("conflicts.keepCloud")}
            </Button>
            {active.kind === "doc" && (
              <Button disabled={isBusy} onClick={() => choose(active, "keep-both")}>
                {t("conflicts.keepBoth")}
              </Button>
            )}
          </>
        )
      }
    >
      {!answer && <p role="status">{t("conflicts.loading")}</p>}
      {answer && "failure" in answer && <p role="alert">{t("conflicts.loadFailed", { message: answer.failure })}</p>}
      {answer && "value" in answer && !active && <p role="status">{t("conflicts.none")}</p>}
      {active && (
        <div className="mlv-conflicts__panes">
          <ConflictList conflicts={conflicts} activeId={active.id} onPick={setPickedId} />
          <ConflictDetail key={active.id} conflict={active} view={view} onView={onView} />
        </div>
      )}
    </Dialog>
  );
}

/** Only scenes have their versions; a map stands beside the other, and of anything else a copy is in the project's folder. */
function outcomeOf(conflict: SyncConflict, choice: SyncConflictChoice, isCopied: boolean): string {
  const { kind, nodeId, localPayload, cloudPayload } = conflict;
  const title = nameOfConflict(conflict);
  // A copy means nothing was lost, so the choice of a winner below doesn't matter.
  if (isCopied) return t("conflicts.keptBoth", { title });
  const isCloud = choice === "keep-cloud";
  // With "keep-cloud" the local payload is the lost one; with any other choice it is the cloud's.
  const [winner, lost] = isCloud ? [cloudPayload, localPayload] : [localPayload, cloudPayload];
  const isVersion = nodeId !== undefined && isSoundRecord(kind, lost);
  // The suffix picks the message. A note without a `nodeId`, kept local, gives
  // `conflicts.keptLocalBeside` if `standsBeside` holds and `conflicts.keptLocalOnly` if not.
  const place = isVersion ? "" : standsBeside(kind, lost, winner) ? "Beside" : "Only";
  return t(`conflicts.${isCloud ? "keptCloud" : "keptLocal"}${place}`, { title });
}
