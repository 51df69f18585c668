import type { SceneContent } from "@marlevo/core";
import { setEditorFocus } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { t } from "../i18n/t";
import { ClickedPlace } from "./clickedPlace";
import { createTextEditor } from "./createTextEditor";
import { editorExtensions } from "./editorExtensions";
import { LanguageMarks } from "./language/languageMarks";
import { NameCheck } from "./language/nameCheck";
import { PageKeys } from "./pageKeys";
import { TextEnds } from "./textEnds";
import { createViewEdges } from "./viewEdges";

/** Fails on a text that `readScene` would refuse. */
export function createSceneEditor(
  page: HTMLElement,
  content: SceneContent,
  isLocked: () => boolean,
  label = t("manuscript.label"),
): Editor {
  const edges = createViewEdges();
  const editor = createTextEditor(page, content, {
    extensions: [...editorExtensions([LanguageMarks, NameCheck]), ClickedPlace, TextEnds, PageKeys, edges.extension],
    isLocked,
    attributes: { class: "mlv-manuscript__editor", "aria-label": label, spellcheck: "true" },
    props: edges.props,
  });
  setEditorFocus(editor.view.dom, () => editor.view.focus());
  return editor;
}
