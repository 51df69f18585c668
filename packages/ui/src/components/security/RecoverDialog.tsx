/*
 * Lets the author pick a copy, a filter and a search, and hands all three to `CopyScenes`, which
 * does the reading and restoring. The copies are listed through the host, and `draw` covers
 * waiting, failure and an empty list before there is anything to choose from. `CopyScenes` is
 * keyed by the copy: picking another starts it afresh, without the scene chosen or restored
 * before, while filter and search live here and stay.
 */
import { Button, Dialog, Field, Select, TextInput } from "@marlevo/kit";
import { useState } from "react";
import { formatWhen } from "../../i18n/formatWhen";
import { t } from "../../i18n/t";
import { useAnswer } from "../../state/useAnswer";
import { useController } from "../../state/useProject";
import { CopyScenes, type SceneFilter } from "./CopyScenes";
import "./RecoverDialog.css";

/** Brings back single scenes from a copy of the whole project, which itself stays as it is. */
export function RecoverDialog({ onClose }: { readonly onClose: () => void }) {
  const { host } = useController();
  const copies = useAnswer("copies", host.listBackupCopies);
  const [chosen, setChosen] = useState<string | null>(null);
  const [filter, setFilter] = useState<SceneFilter>("diff");
  const [query, setQuery] = useState("");

  function draw() {
    if (!copies) return <p role="status">{t("recover.loading")}</p>;
    // A failed listing must be told apart from an empty one, or an unreadable folder would look as
    // if no copies had been made.
    if ("failure" in copies) return <p role="alert">{t("recover.failed", { message: copies.failure })}</p>;
    // Until the author picks a copy, the first of the list is used. The name is undefined just
    // when nothing was picked and the list is empty.
    const copy = chosen ?? copies.value[0]?.name;
    if (copy === undefined) return <p role="status">{t("recover.noCopies")}</p>;
    return (
      <>
        <div className="mlv-recover__choices">
          <Select
            label={t("recover.copy")}
            value={copy}
            options={copies.value.map(({ name, createdAt, title }) => ({
              value: name,
              text: t("recover.copyOption", { when: formatWhen(createdAt), title }),
            }))}
            onChange={setChosen}
          />
          <Select
            label={t("recover.filter")}
            value={filter}
            options={[
              { value: "diff", text: t("recover.filterDiff") },
              { value: "lost", text: t("recover.filterLost") },
              { value: "all", text: t("recover.filterAll") },
            ]}
            onChange={setFilter}
          />
          <Field label={t("recover.search")}>
            <TextInput value={query} onChange={(event) => setQuery(event.target.value)} />
          </Field>
        </div>
        <CopyScenes key={copy} copy={copy} filter={filter} query={query} />
      </>
    );
  }

  return (
    <Dialog
      title={t("recover.title")}
      hint={t("recover.intro")}
      width={960}
      className="mlv-recover"
      onClose={onClose}
      actions={<Button onClick={onClose}>{t("recover.close")}</Button>}
    >
      {draw()}
    </Dialog>
  );
}
