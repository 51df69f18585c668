import { definitionText, docFrom, type SceneContent } from "@marlevo/core";
import { Toolbar } from "@marlevo/kit";
import { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { EditorState } from "@tiptap/pm/state";
import { useEffectEvent, useId, useLayoutEffect, useRef, useState } from "react";
import { BaseKit } from "../../../editor/baseKit";
import { t } from "../../../i18n/t";
import { createDelay } from "../../../state/project/delay";
import { useController } from "../../../state/useProject";
import { MarkButton } from "../Tool";
import type { OfEntry } from "./EntryCard";

/** A pause this long usually ends a phrase. */
const SAVE_AFTER_MS = 800;

/** What the word means, in paragraphs with bold and italics. */
export function DefinitionEditor({ entry: { id, definition } }: OfEntry) {
  const { glossary, registerTextBox } = useController();
  const labelId = useId();
  const box = useRef<HTMLDivElement>(null);
  const [editor, setEditor] = useState<Editor | null>(null);
  const create = useEffectEvent((element: HTMLElement) => createDefinitionEditor(element, definition));

  useLayoutEffect(() => {
    if (!box.current) return;
    const made = create(box.current);
    const later = createDelay(handIn);
    let typed: Node | null = null;

    function handIn(): void {
      later.stop();
      if (typed) void glossary.updateEntry(id, { definition: typed.toJSON() });
      typed = null;
    }

    made.on("update", () => {
      typed = made.state.doc;
      later.start(SAVE_AFTER_MS);
    });
    made.on("blur", handIn);
    const forget = registerTextBox(handIn);
    setEditor(made);
    return () => {
      forget();
      handIn();
      made.destroy();
    };
  }, [id, glossary, registerTextBox]);

  return (
    <div className="mlv-field">
      <span id={labelId} className="mlv-label">
        {t("glossary.view.definition")}
      </span>
      <div className="mlv-definition">
        <Toolbar aria-label={t("glossary.view.format")}>
          <MarkButton editor={editor} mark="bold" icon="N" />
          <MarkButton editor={editor} mark="italic" icon="K" />
        </Toolbar>
        <div ref={box} />
      </div>
    </div>
  );
}

function createDefinitionEditor(element: HTMLElement, definition: SceneContent | null): Editor {
  const editor = new Editor({
    element,
    extensions: [BaseKit.configure({ underline: false })],
    injectCSS: false,
    editorProps: {
      attributes: {
        "aria-multiline": "true",
        "aria-label": t("glossary.view.definition"),
        spellcheck: "true",
        lang: "es",
      },
    },
  });
  // Not as a change, which the author could undo.
  const doc = definition ? readable(editor, definition) : editor.state.doc;
  editor.view.updateState(EditorState.create({ doc, plugins: editor.state.plugins }));
  return editor;
}

/** What another version wrote with more than bold and italics keeps its words. */
function readable({ schema }: Editor, definition: SceneContent): Node {
  try {
    const doc = schema.nodeFromJSON(definition);
    doc.check();
    return doc;
  } catch {
    return schema.nodeFromJSON(docFrom(...definitionText(definition).split("\n")));
  }
}
