/*
 * Shows word and page totals for the scene, its folder and the root above them. countedNodes
 * decides which nodes get a row, and each CountRow subscribes to its own total, so a change in one
 * count need not redraw the others.
 */
import { ancestorsOf, type Binder, type BinderNode, findRoot, resolveWritingSettings } from "@marlevo/core";
import { PanelSection } from "@marlevo/kit";
import { useShallow } from "zustand/react/shallow";
import { pagesLabel, wordsLabel } from "../../../i18n/countTexts";
import { t } from "../../../i18n/t";
import { totalOf } from "../../../state/project/wordCounts";
import { useProject } from "../../../state/useProject";
import "./WordCounts.css";

/** The words and pages of the scene, of its chapter and of the whole manuscript, as they are being written. */
export function WordCounts({ scene }: { readonly scene: BinderNode | undefined }) {
  const binder = useProject((state) => state.manifest?.binder);
  const wordsPerPage = useProject(({ manifest }) => resolveWritingSettings(manifest?.writing).wordsPerPage);
  return (
    <PanelSection title={t("inspector.count")}>
      <dl className="mlv-counts">
        {binder &&
          countedNodes(binder, scene).map(({ label, id }) => (
            <CountRow key={id} label={label} nodeId={id} wordsPerPage={wordsPerPage} />
          ))}
      </dl>
      <p className="mlv-small">{t("inspector.perPage", { count: wordsPerPage })}</p>
    </PanelSection>
  );
}

interface CountRowProps {
  readonly label: string;
  readonly nodeId: string;
  readonly wordsPerPage: number;
}

function CountRow({ label, nodeId, wordsPerPage }: CountRowProps) {
  // useShallow compares the fields of the total, so an equal result in a new object does not draw
  // the row again.
  const { words, unknown } = useProject(useShallow((state) => totalOf(state, nodeId)));
  // When some words are unknown, this chooses the wording: still counting while work is pending,
  // incomplete once nothing is.
  const isCounting = useProject((state) => state.wordsPending > 0);
  const pages = pagesLabel(words, wordsPerPage);
  return (
    <div>
      <dt className="mlv-small">{label}</dt>
      <dd>
        <strong>{wordsLabel(words)}</strong>
        {pages && ` · ${pages}`}
        {unknown > 0 && ` ${t(isCounting ? "inspector.counting" : "inspector.incomplete")}`}
      </dd>
    </div>
  );
}

/** Without a scene, the manuscript alone. */
function countedNodes(binder: Binder, scene: BinderNode | undefined) {
  // The nearest folder comes first and the root last. For a scene in Chapter 1 of Part 1, the rows
  // are scene, Chapter 1 and root; Part 1 gets none. A scene directly under the root has the root
  // as its nearest folder, so that row is skipped and the root is not listed twice.
  const folders = scene ? ancestorsOf(binder, scene) : [];
  const root = folders.at(-1) ?? findRoot(binder, "manuscript");
  const [chapter] = folders;
  return [
    ...(scene ? [{ label: t("inspector.countScene"), id: scene.id }] : []),
    ...(chapter && chapter !== root
      ? [{ label: t("inspector.countFolder", { title: chapter.title }), id: chapter.id }]
      : []),
    { label: root.title, id: root.id },
  ];
}
