/*
 * Keeps named snapshots of a scene and lists them next to its automatic backups, to be compared
 * with the current text or restored. Both sources are mapped to the same Version shape, so one
 * drawing function and one restore path serve them. Comparing opens a Differences view under the
 * row; restoring first asks in place of the row's links. The number called round ties the lists
 * and the comparison to changes: it goes into each useAnswer call and moves when a snapshot is
 * kept or the text is replaced.
 */
import { type DocumentRecord, diffContent, EMPTY_DOCUMENT } from "@marlevo/core";
import { Button, Field, Links, PanelSection, TextInput } from "@marlevo/kit";
import { type FormEvent, useState } from "react";
import { DiffView } from "../../../components/versions/DiffView";
import { formatWhen } from "../../../i18n/formatWhen";
import { t } from "../../../i18n/t";
import { useAnswer } from "../../../state/useAnswer";
import { useController, useProject } from "../../../state/useProject";
import { focusWriteEditor } from "../../../state/writeFocus";
import "./VersionsPanel.css";

const LONGEST_NAME = 120;

interface Version {
  /**
   * Prefixed with s- or b-, so a snapshot and a backup with the same identifier stay apart in the
   * state that compared and asked share across both lists.
   */
  readonly key: string;
  /** Kept by the author, or before something replaced the text. The others come by themselves. */
  readonly isSnapshot: boolean;
  readonly label: string;
  readonly when: string;
  /**
   * Fetches the full record only when it is needed, for comparing or restoring; the lists get by
   * with label and time.
   */
  load(): Promise<DocumentRecord>;
}

/** Earlier texts of a scene: what differs from today's, and the way back to them. */
export function VersionsPanel({ sceneId }: { readonly sceneId: string }) {
  const { host, snapshotNow, restoreVersion, currentContent } = useController();
  // Counts the snapshots kept by hand. With a loadKey of 3, the first one moves round from 3 to 4.
  const [kept, setKept] = useState(0);
  // Whatever replaces the text of the scene, here or in the whole book, keeps a snapshot of it.
  const round = kept + useProject((state) => state.editing?.loadKey ?? 0);
  const [name, setName] = useState("");
  const [wasRestored, setRestored] = useState(false);
  // Holds a single key, so opening one comparison closes the other.
  const [compared, setCompared] = useState<string | null>(null);
  // With isOpen true the row of that key shows the question. With isOpen false the question has
  // closed, and the key remains so that the restore button of that row takes the keyboard back.
  const [asked, setAsked] = useState<{ readonly key: string; readonly isOpen: boolean } | null>(null);

  const snapshots = useAnswer(
    sceneId,
    async () =>
      (await host.listSnapshots(sceneId)).map(
        ({ id, label, createdAt }): Version => ({
          key: `s-${id}`,
          isSnapshot: true,
          label: label || t("versions.unnamed"),
          when: formatWhen(createdAt),
          load: () => host.loadSnapshot(sceneId, id),
        }),
      ),
    round,
  );
  const backups = useAnswer(
    sceneId,
    async () =>
      (await host.listBackups(sceneId)).map(
        ({ name, savedAt }): Version => ({
          key: `b-${name}`,
          isSnapshot: false,
          label: t("versions.backups"),
          when: formatWhen(savedAt),
          load: () => host.loadBackup(sceneId, name),
        }),
      ),
    round,
  );

  // Stops the browser from submitting the form itself. If snapshotNow reports no success, the
  // typed name stays in the field and the lists are not asked for again.
  async function keep(event: FormEvent): Promise<void> {
    event.preventDefault();
    if (!(await snapshotNow(sceneId, name.trim()))) return;
    setName("");
    setKept((last) => last + 1);
  }

  // Taking load out of its Version is fine because both kinds define it as an arrow function that
  // does not use this.
  async function restore({ key, when, load }: Version): Promise<void> {
    setAsked(focusWriteEditor() ? null : { key, isOpen: false }); // the author goes on in the text
    // Read before anything is awaited, so it is the text as it stood at the press and not what may
    // be typed while the version loads.
    const today = currentContent();
    // A failed load becomes null, so the restore ends before the scene's text is touched.
    const record = await load().catch(() => null);
    if (!record) return setCompared(key); // which says that it cannot be read
    if (await restoreVersion(sceneId, record, t("versions.beforeRestore", { when }), today)) setRestored(true);
  }

  function drawVersion(version: Version) {
    const { key, isSnapshot, label, when } = version;
    const isCompared = compared === key;
    const isAsked = asked?.key === key && asked.isOpen;
    // Spoken names carry label and time, because the visible words of the links are the same on
    // each row.
    const nameOf = (action: string) => `${action} — ${label} ${when}`;
    const compare = t(isCompared ? "versions.hideCompare" : "versions.compare");
    return (
      <li key={key}>
        {isSnapshot && <p className="mlv-own">{label}</p>}
        <p className="mlv-small">{isSnapshot ? when : `${label} · ${when}`}</p>
        {isAsked ? (
          <fieldset aria-label={t("versions.confirm")} className="mlv-versions__question">
            <p>{t("versions.confirm")}</p>
            <Links>
              <Button kind="link" autoFocus onClick={() => void restore(version)}>
                {t("versions.confirmYes")}
              </Button>
              <Button kind="link" onClick={() => setAsked({ key, isOpen: false })}>
                {t("versions.cancel")}
              </Button>
            </Links>
          </fieldset>
        ) : (
          <Links>
            <Button
              kind="link"
              aria-label={nameOf(compare)}
              aria-expanded={isCompared}
              onClick={() => setCompared(isCompared ? null : key)}
            >
              {compare}
            </Button>
            <Button
              kind="link"
              autoFocus={asked?.key === key} // the question that had the keyboard is gone
              aria-label={nameOf(t("versions.restore"))}
              onClick={() => setAsked({ key, isOpen: true })}
            >
              {t("versions.restore")}
            </Button>
          </Links>
        )}
        {isCompared && <Differences version={version} round={round} />}
      </li>
    );
  }

  // Until there is an answer only the heading shows. A failure is drawn as an alert, and the
  // notice for an empty list waits for a real answer, so loading is never mistaken for having no
  // versions.
  function drawList(kind: "snapshots" | "backups", none: "noSnapshots" | "noBackups") {
    const answer = { snapshots, backups }[kind];
    return (
      <section aria-label={t(`versions.${kind}`)}>
        <h3 className="mlv-label">{t(`versions.${kind}`)}</h3>
        {answer && "failure" in answer && <p role="alert">{t("recover.failed", { message: answer.failure })}</p>}
        {answer && "value" in answer && answer.value.length === 0 && (
          <p className="mlv-small">{t(`versions.${none}`)}</p>
        )}
        {answer && "value" in answer && <ul>{answer.value.map(drawVersion)}</ul>}
      </section>
    );
  }

  return (
    <PanelSection title={t("versions.title")} className="mlv-versions">
      <form onSubmit={(event) => void keep(event)}>
        <Field label={t("versions.nameLabel")}>
          <TextInput
            own
            maxLength={LONGEST_NAME}
            placeholder={t("versions.namePlaceholder")}
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
        </Field>
        <Button type="submit">{t("versions.save")}</Button>
      </form>
      <p role="status">{wasRestored && t("versions.restored")}</p>
      {drawList("snapshots", "noSnapshots")}
      {drawList("backups", "noBackups")}
    </PanelSection>
  );
}

/** From that version to what is on the screen now, saved or not. */
function Differences({ version, round }: { readonly version: Version; readonly round: number }) {
  const { currentContent } = useController();
  // The current text is read after the version has loaded, so the comparison is with the text of
  // that moment. When there is none, the version is compared with an empty document.
  const diff = useAnswer(
    version.key,
    async () => diffContent((await version.load()).content, currentContent() ?? EMPTY_DOCUMENT),
    round,
  );
  return <DiffView diff={diff} />;
}
