/*
 * Exports chosen scenes to a Word copy through `security.exportScenesDocx`. The list to tick comes
 * from a scope set in the workspace or, without one, from the folder around the selected node; in
 * the second case an open scene can also go alone. `chosen` is derived at each render from the
 * radio and the ticks, and the count, the button and the export all go by it.
 */
import {
  ancestorsOf,
  type Binder,
  type BinderNode,
  cutTo,
  type DocxExportResult,
  type Exported,
  scenesInBinderOrder,
  scenesOfFolder,
} from "@marlevo/core";
import { Button, Checkbox, Dialog, Links, Radio } from "@marlevo/kit";
import { type ReactNode, useState } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import "./ExportDialog.css";
import { MadeCopy } from "./MadeCopy";
import { MAX_BOOK_TITLE } from "./maxBookTitle";

/** Makes a copy to read of the open scene, of scenes around it, or of the fichas that a screen has chosen. */
export function ExportDialog() {
  const isOpen = useWorkspace((state) => state.exportOpen);
  const binder = useProject((state) => state.manifest?.binder);
  return isOpen && binder && <ExportBody binder={binder} />;
}

function ExportBody({ binder }: { readonly binder: Binder }) {
  const { security } = useController();
  const { exportScope: scope, setExportOpen } = useWorkspace();
  const selectedId = useProject((state) => state.selectedId);
  const selected = binder.find(({ id }) => id === selectedId);
  // Under a scope no scene counts as open, even if one is selected, so the radio for a single
  // scene is not shown.
  const open = !scope && selected?.kind === "text" ? selected : null;
  // The selected node is looked at before its ancestors, so a selected folder stands for itself,
  // and a scene for the first folder found among its ancestors.
  const folder = selected && [selected, ...ancestorsOf(binder, selected)].find(({ kind }) => kind === "folder");
  const listed = listedScenes(binder, scope?.sceneIds, folder);

  const [isOnlyOpen, setOnlyOpen] = useState(open !== null);
  // A scope starts with its whole list ticked, an open scene with itself alone, and a selected
  // folder with nothing.
  const [ticked, setTicked] = useState<ReadonlySet<string>>(
    () => new Set(scope ? listed.map(({ id }) => id) : open ? [open.id] : []),
  );
  const [outcome, setOutcome] = useState<"working" | Exported<DocxExportResult>>(null);
  const isWorking = outcome === "working";
  // Filtering the list, instead of reading the set of ticks, gives the export the order of the
  // list and not the order of ticking.
  const chosen = open && isOnlyOpen ? [open] : listed.filter(({ id }) => ticked.has(id));

  function tick(id: string, isTicked: boolean): void {
    // React skips an update that gets the same object, so the ticks go into a new set and the old
    // one stays as it was.
    const next = new Set(ticked);
    if (isTicked) next.add(id);
    else next.delete(id);
    setTicked(next);
  }

  async function run(): Promise<void> {
    setOutcome("working");
    const [first, second] = chosen;
    // One scene gives its own title, and two or more take that of the scope or else of the folder.
    // "Marea baja" alone is exported as "Marea baja"; together with "Carta sin sello" it goes
    // under their folder's title, "El invierno".
    const title = (second ? undefined : first?.title) ?? scope?.title ?? folder?.title ?? "";
    const ids = chosen.map(({ id }) => id);
    // Titles of scenes, folders and scopes can be longer than a book title may be, so the cut
    // comes here, whichever was taken.
    setOutcome(await security.exportScenesDocx(ids, cutTo(title, MAX_BOOK_TITLE)));
  }

  const close = () => setExportOpen(false);
  return (
    <Dialog
      title={t("exportScenes.title")}
      hint={t(scope ? "exportScenes.fichasIntro" : "exportScenes.intro")}
      onClose={close}
      actions={
        <>
          <MadeCopy
            outcome={isWorking ? null : outcome}
            of={scope ? "exportScenes.fichasDone" : "security.exportDone"}
          />
          <Button onClick={close}>{t("exportScenes.close")}</Button>
          <Button kind="primary" disabled={isWorking || chosen.length === 0} onClick={() => void run()}>
            {t(isWorking ? "security.exporting" : "exportScenes.button")}
          </Button>
        </>
      }
    >
      <div>
        {open && (
          <Radio
            name="export-scenes"
            label={withOwnWords(open.title, (name) => t("exportScenes.one", { name }))}
            checked={isOnlyOpen}
            onChange={() => setOnlyOpen(true)}
          />
        )}
        <Radio
          name="export-scenes"
          label={
            scope
              ? withOwnWords(scope.label, (label) => t("exportScenes.scope", { label }))
              : folder
                ? withOwnWords(folder.title, (name) => t("exportScenes.many", { folder: name }))
                : t("exportScenes.manyNone")
          }
          checked={!isOnlyOpen}
          onChange={() => setOnlyOpen(false)}
        />
        {!isOnlyOpen && (
          <fieldset className="mlv-export__scenes" aria-label={t("exportScenes.listLabel")}>
            <div className="mlv-export__line">
              <span>{t("exportScenes.count", { count: chosen.length, total: listed.length })}</span>
              <Links>
                <Button kind="link" onClick={() => setTicked(new Set(listed.map(({ id }) => id)))}>
                  {t("exportScenes.all")}
                </Button>
                <Button kind="link" onClick={() => setTicked(new Set())}>
                  {t("exportScenes.none")}
                </Button>
              </Links>
            </div>
            {listed.map(({ id, title }) => (
              <Checkbox
                key={id}
                label={
                  <span className="mlv-own" title={title}>
                    {title}
                  </span>
                }
                checked={ticked.has(id)}
                onChange={(checked) => tick(id, checked)}
              />
            ))}
          </fieldset>
        )}
      </div>
    </Dialog>
  );
}

function listedScenes(
  binder: Binder,
  scopeIds: readonly string[] | undefined,
  folder: BinderNode | undefined,
): readonly BinderNode[] {
  // A scope wins over the folder, and its ids are put in the order of the binder, whatever order
  // they were given in.
  if (scopeIds) return scenesInBinderOrder(binder, scopeIds);
  return folder ? scenesOfFolder(binder, folder.id) : [];
}

/** A sentence of the program with a name in it, which keeps the author's letters. */
function withOwnWords(name: string, sentenceWith: (name: string) => string): ReactNode {
  // A NUL character, which a sentence of the program has no use for, holds the place of the name.
  // "Solo esta escena: \0" splits into the words before the name and nothing after it, so the name
  // gets an element of its own wherever the sentence puts it. The sentence must use the name
  // exactly once, since a third piece would be dropped.
  const [before, after] = sentenceWith("\0").split("\0");
  return (
    <>
      {before}
      <span className="mlv-own">{name}</span>
      {after}
    </>
  );
}
