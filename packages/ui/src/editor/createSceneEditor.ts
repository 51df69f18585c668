import type { SceneContent } from "@marlevo/core";
import { setEditorFocus } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { t } from "../i18n/t";
import { ClickedPlace } from "./clickedPlace";
import { createTextEditor } from "./createTextEditor";
import { editorExtensions } from "./editorExtensions";
import { LanguageMarks } from "./language/languageMarks";
import { NameCheck } from "./language/nameCheck";
import { LongParagraphs } from "./longParagraphs";
import { OpeningBlocks } from "./openingBlocks";
import { PageKeys } from "./pageKeys";
import { ParagraphTab } from "./paragraphTab";
import { TextEnds } from "./textEnds";
import { createViewEdges } from "./viewEdges";

/** Fails on a text that `readScene` would refuse. `field` is the name of a field that is written in like a scene. */
export function createSceneEditor(
  page: HTMLElement,
  content: SceneContent,
  isLocked: () => boolean,
  field?: string,
): Editor {
  const edges = createViewEdges();
  const extensions = editorExtensions([LanguageMarks, NameCheck]);
  // From an empty field Tab leads on to the next one, or a form could not be filled in by keyboard.
  const own = field ? extensions.filter(({ name }) => name !== ParagraphTab.name) : extensions;
  const editor = createTextEditor(page, content, {
    extensions: [...own, OpeningBlocks, LongParagraphs, ClickedPlace, TextEnds, PageKeys, edges.extension],
    isLocked,
    attributes: { class: "mlv-manuscript__editor", "aria-label": field ?? t("manuscript.label"), spellcheck: "true" },
    props: edges.props,
  });
  setEditorFocus(editor.view.dom, () => editor.view.focus());
  return editor;
}
