import type { SceneContent } from "@marlevo/core";
import { setEditorFocus } from "@marlevo/kit";
import { Editor, Extension } from "@tiptap/core";
import { EditorState, Plugin } from "@tiptap/pm/state";
import { t } from "../i18n/t";
import { ClickedPlace } from "./clickedPlace";
import { editorExtensions } from "./editorExtensions";
import { LanguageMarks } from "./language/languageMarks";
import { NameCheck } from "./language/nameCheck";
import { PageKeys } from "./pageKeys";
import { TextEnds } from "./textEnds";
import { createViewEdges } from "./viewEdges";
import "./manuscript.css";

/** Fails on a text that `readScene` would refuse. */
export function createSceneEditor(
  page: HTMLElement,
  content: SceneContent,
  isLocked: () => boolean,
  label = t("manuscript.label"),
): Editor {
  const edges = createViewEdges();
  const editor = new Editor({
    element: document.createElement("div"),
    extensions: [
      ...editorExtensions([LanguageMarks, NameCheck]),
      ClickedPlace,
      TextEnds,
      PageKeys,
      edges.extension,
      lock(isLocked),
    ],
    enableCoreExtensions: { delete: false }, // it would go through each change again, for nobody
    injectCSS: false, // the page's security policy refuses it; manuscript.css has what is needed
    editorProps: {
      attributes: {
        class: "mlv-manuscript__editor",
        "aria-multiline": "true",
        "aria-label": label,
        spellcheck: "true",
        lang: "es",
      },
      ...edges.props,
    },
  });
  const doc = editor.schema.nodeFromJSON(content);
  doc.check();
  // Off the page and with all extensions in place, a long text is drawn once, and only its part in sight is laid out.
  editor.view.updateState(EditorState.create({ doc, plugins: editor.state.plugins }));
  // React would read through the whole text at each change it draws, to know the selection of a field that it may move.
  Object.defineProperty(editor.view.dom, "contentEditable", { value: "inherit" });
  setEditorFocus(editor.view.dom, () => editor.view.focus());
  page.append(editor.view.dom);
  return editor;
}

/** The text stays as it is, but the caret and the keyboard don't leave it. */
function lock(isLocked: () => boolean) {
  return Extension.create({
    name: "lock",
    addProseMirrorPlugins: () => [new Plugin({ filterTransaction: (tr) => !tr.docChanged || !isLocked() })],
  });
}
