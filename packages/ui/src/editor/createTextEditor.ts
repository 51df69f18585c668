import type { SceneContent } from "@marlevo/core";
import { Editor, Extension, type Extensions } from "@tiptap/core";
import { EditorState, Plugin } from "@tiptap/pm/state";
import type { EditorProps } from "@tiptap/pm/view";
import { KnownCaret } from "./knownCaret";
import { cutLongTextsFast } from "./longSlices";
import "./manuscript.css";

interface TextEditorSetup {
  readonly extensions: Extensions;
  /** Nothing changes the text for a while. */
  readonly isLocked: () => boolean;
  readonly attributes: Readonly<Record<string, string>>;
  readonly props?: EditorProps;
}

/** Fails on a text that `readScene` would refuse. */
export function createTextEditor(place: HTMLElement, content: SceneContent, setup: TextEditorSetup): Editor {
  const editor = new Editor({
    element: document.createElement("div"),
    extensions: [...setup.extensions, KnownCaret, lock(setup.isLocked)],
    enableCoreExtensions: { delete: false }, // it would go through each change again, for nobody
    injectCSS: false, // the page's security policy refuses it; manuscript.css has what is needed
    editorProps: { attributes: { "aria-multiline": "true", lang: "es", ...setup.attributes }, ...setup.props },
  });
  cutLongTextsFast(editor.schema);
  const doc = editor.schema.nodeFromJSON(content);
  doc.check();
  // Off the page and with all extensions in place, a long text is drawn once, and only its part in sight is laid out.
  editor.view.updateState(EditorState.create({ doc, plugins: editor.state.plugins }));
  // React would read through the whole text at each change it draws, to know the selection of a field that it may move.
  Object.defineProperty(editor.view.dom, "contentEditable", { value: "inherit" });
  place.append(editor.view.dom);
  return editor;
}

/** The text stays as it is, but the caret and the keyboard don't leave it. */
function lock(isLocked: () => boolean) {
  return Extension.create({
    name: "lock",
    addProseMirrorPlugins: () => [new Plugin({ filterTransaction: (tr) => !tr.docChanged || !isLocked() })],
  });
}
