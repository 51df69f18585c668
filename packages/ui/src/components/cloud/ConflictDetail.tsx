/*
 * Lets the author compare the local and the cloud text of one sync conflict, as a marked diff or
 * in two columns. Both payloads are turned into content with the help of the project's binder and
 * compared once; the diff feeds either view. Where a payload yields no content, only the facts of
 * both sides and their revisions are shown. The chosen view belongs to the caller.
 */
import {
  type Binder,
  type ContentDiff,
  type DiffBlock,
  diffContent,
  readSyncedFields,
  type SyncConflict,
  wordsOfContent,
  writtenIn,
} from "@marlevo/core";
import { Tabs } from "@marlevo/kit";
import { useMemo } from "react";
import { wordsLabel } from "../../i18n/countTexts";
import { formatWhen } from "../../i18n/formatWhen";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { DiffView } from "../versions/DiffView";
import { nameOfConflict } from "./nameOfConflict";

export type ConflictView = "diff" | "side-by-side";

export interface ConflictDetailProps {
  readonly conflict: SyncConflict;
  readonly view: ConflictView;
  readonly onView: (view: ConflictView) => void;
}

/** Both texts of one conflict, for the author to compare. */
export function ConflictDetail({ conflict, view, onView }: ConflictDetailProps) {
  const { kind, localPayload, cloudPayload } = conflict;
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  // The order of the arguments gives the diff its meaning: "removed" is what only the local text
  // has, "added" what only the cloud text has. `rowsOf` relies on this. If either side cannot be
  // written out, the result is falsy and no diff is made.
  const texts = useMemo(() => {
    const [local, cloud] = [writtenIn(kind, localPayload, binder), writtenIn(kind, cloudPayload, binder)];
    return local && cloud && { local, cloud, diff: diffContent(local, cloud) };
  }, [kind, localPayload, cloudPayload, binder]);

  if (!texts) {
    return (
      <div className="mlv-conflict">
        <Sides conflict={conflict} />
        <div className="mlv-conflict__text">
          <p className="mlv-own">{nameOfConflict(conflict)}</p>
          <p className="mlv-muted">
            {t("conflicts.noComparison", { local: conflict.localRev, cloud: conflict.cloudRev })}
          </p>
        </div>
      </div>
    );
  }
  // For anything but a "doc", a diff without changed blocks is replaced by a sentence, since there
  // would be no difference to see.
  return (
    <div className="mlv-conflict">
      <Tabs
        label={t("conflicts.views")}
        tabs={[
          { value: "diff", text: t("conflicts.diff") },
          { value: "side-by-side", text: t("conflicts.sideBySide") },
        ]}
        value={view}
        onChange={onView}
      >
        <Sides conflict={conflict} localWords={wordsOfContent(texts.local)} cloudWords={wordsOfContent(texts.cloud)} />
        {view === "diff" ? (
          <div className="mlv-conflict__text">
            {kind !== "doc" && texts.diff.changedBlocks === 0 ? (
              <p role="status">{t("conflicts.sameNames")}</p>
            ) : (
              <DiffView diff={{ value: texts.diff }} words="conflicts" />
            )}
          </div>
        ) : (
          <SideBySide diff={texts.diff} />
        )}
      </Tabs>
    </div>
  );
}

/**
 * One constant array, so that a missing manifest does not give the memo above a new binder on each
 * render.
 */
const NOTHING: Binder = [];

interface SidesProps {
  readonly conflict: SyncConflict;
  /**
   * Left out when the texts could not be compared; the line of facts then has no count.
   */
  readonly localWords?: number;
  readonly cloudWords?: number;
}

function Sides({ conflict, localWords, cloudWords }: SidesProps) {
  const { kind, localPayload, localRev, localUpdatedAt, cloudPayload, cloudRev, cloudUpdatedAt, cloudDeviceId } =
    conflict;
  // Deletion is read from each payload by itself, so one side may be deleted while the other lives
  // on.
  const isDeleted = (payload: string) => readSyncedFields(kind, payload).deletedAt !== null;
  // With a made-up number the device becomes empty, and the title speaks of the cloud without
  // naming a device.
  const device = MADE_UP.test(cloudDeviceId) ? "" : cloudDeviceId;
  return (
    <div className="mlv-conflict__sides">
      <Side
        title={t("conflicts.local")}
        rev={localRev}
        time={localUpdatedAt}
        isDeleted={isDeleted(localPayload)}
        words={localWords}
      />
      <Side
        title={device ? t("conflicts.cloudFrom", { device }) : t("conflicts.cloud")}
        rev={cloudRev}
        time={cloudUpdatedAt}
        isDeleted={isDeleted(cloudPayload)}
        words={cloudWords}
      />
    </div>
  );
}

/** A device without a name of its own is known by such a number, which tells the author nothing. */
const MADE_UP = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

interface SideProps {
  readonly title: string;
  readonly rev: number;
  readonly time: string;
  readonly isDeleted: boolean;
  readonly words: number | undefined;
}

function Side({ title, rev, time, isDeleted, words }: SideProps) {
  // A deleted side says so instead of giving its words. A count of 0 is still shown, because only
  // undefined leaves it out.
  const facts = [t("conflicts.facts", { rev, when: formatWhen(time) })];
  if (isDeleted) facts.push(t("conflicts.deleted"));
  else if (words !== undefined) facts.push(wordsLabel(words));
  return (
    <div>
      <h3 className="mlv-heading">{title}</h3>
      <p className="mlv-small">{facts.join(" · ")}</p>
    </div>
  );
}

/** Each text is read from top to bottom, and paragraphs that belong together begin at the same height. */
function SideBySide({ diff }: { readonly diff: ContentDiff }) {
  const rows = rowsOf(diff.blocks);
  // One grid row for the heading and one for each paragraph: 3 paragraphs span 4. Both columns are
  // drawn from the same rows and so have equally many children.
  const column = { gridRow: `span ${rows.length + 1}` };
  return (
    <div className="mlv-conflict__columns">
      <section style={column}>
        <h4 className="mlv-small">{t("conflicts.localColumn")}</h4>
        {rows.map(({ local }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two paragraphs may read the same, and none ever moves
          <p key={place} className="mlv-own">
            {local}
          </p>
        ))}
      </section>
      <section style={column}>
        <h4 className="mlv-small">{t("conflicts.cloudColumn")}</h4>
        {rows.map(({ cloud }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          <p key={place} className="mlv-own">
            {cloud}
          </p>
        ))}
      </section>
    </div>
  );
}

/**
 * An empty string means that this side has nothing at that height; its paragraph is drawn all the
 * same to hold the place.
 */
interface Row {
  readonly local: string;
  readonly cloud: string;
}

/** A paragraph that was written anew stands beside the one that it replaces. */
function rowsOf(blocks: readonly DiffBlock[]): readonly Row[] {
  const rows: Row[] = [];
  for (const [place, block] of blocks.entries()) {
    const last = rows.at(-1);
    const cloud = textWithout(block, "removed");
    // A removed block always pushes a row, so `last` is the row of the block just before. Removed
    // "A", added "B", added "C" give A beside B, then an empty place beside C: the second addition
    // follows an addition and gets its own row.
    if (block.kind === "added" && blocks[place - 1]?.kind === "removed" && last)
      rows[rows.length - 1] = { ...last, cloud };
    else rows.push({ local: textWithout(block, "added"), cloud });
  }
  return rows;
}

/**
 * Leaving out "added" parts gives the local wording, leaving out "removed" parts the cloud
 * wording; unchanged parts stay in both.
 */
function textWithout({ parts }: DiffBlock, kind: "added" | "removed"): string {
  return parts.map((part) => (part.kind === kind ? "" : part.text)).join("");
}
