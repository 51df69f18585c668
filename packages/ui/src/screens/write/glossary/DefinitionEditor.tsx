/*
 * Edits the meaning of one glossary entry in a small editor of its own and hands it in with a
 * delay. What is typed waits in one ref, while another holds the definition that the box last got
 * or gave away. It is handed in after a pause, on blur, through the callback given to
 * registerTextBox, and when the effect is cleaned up. A definition from outside replaces the text
 * if nothing waits, and otherwise only adds to it.
 */
import { definitionText, docFrom, isSame, missingBlocks, type SceneContent } from "@marlevo/core";
import { holdText, PROSE_WAITS_MS, Toolbar } from "@marlevo/kit";
import { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { EditorState, Selection } from "@tiptap/pm/state";
import { useEffectEvent, useId, useLayoutEffect, useRef, useState } from "react";
import { BaseKit } from "../../../editor/baseKit";
import { OpeningBlocks } from "../../../editor/openingBlocks";
import { t } from "../../../i18n/t";
import { createDelay } from "../../../state/project/delay";
import { useController } from "../../../state/useProject";
import { MarkButton } from "../Tool";
import type { OfEntry } from "./EntryCard";

/** What the word means, in paragraphs with bold and italics. */
export function DefinitionEditor({ entry: { id, definition } }: OfEntry) {
  const { glossary, registerTextBox } = useController();
  const labelId = useId();
  const box = useRef<HTMLDivElement>(null);
  const [editor, setEditor] = useState<Editor | null>(null);
  // Reads the newest definition without being a dependency. Otherwise each saved change would
  // destroy the editor and build another under the author's hands.
  const create = useEffectEvent((element: HTMLElement) => createDefinitionEditor(element, definition));
  // The document that waits to be handed in, or null when nothing does.
  const typed = useRef<Node | null>(null);
  /** What the box got last, or gave away. */
  const known = useRef(definition);

  useLayoutEffect(() => {
    if (!box.current) return;
    const made = create(box.current);
    const later = createDelay(handIn);
    let release = () => {};

    // May be called at any time and more than once: without waiting text it only stops the timer
    // and lets go of the hold. The definition is noted as known before it is sent, so that the
    // effect below finds nothing new when the same definition comes back as a prop.
    function handIn(): void {
      later.stop();
      release();
      if (!typed.current) return;
      known.current = typed.current.toJSON() as SceneContent;
      typed.current = null;
      void glossary.updateEntry(id, { definition: known.current });
    }

    made.on("update", () => {
      // Only the first change takes a hold. A second one would replace release, and the first
      // could no longer be let go.
      if (!typed.current) release = holdText();
      typed.current = made.state.doc;
      later.start(PROSE_WAITS_MS, PROSE_WAITS_MS);
    });
    made.on("blur", handIn);
    const forget = registerTextBox(handIn);
    setEditor(made);
    // Hands in what still waits for its pause, so closing the card loses nothing, and stops the
    // timer before the editor is destroyed.
    return () => {
      forget();
      handIn();
      made.destroy();
    };
  }, [id, glossary, registerTextBox]);

  /** A sync may bring another meaning while the card stands open. What is being typed stays, and gets what it lacks of that at its end. */
  useLayoutEffect(() => {
    // Noted before anything else, even if there is no editor yet. When the editor arrives, the
    // effect runs again, finds both the same and leaves the text alone.
    const before = known.current;
    known.current = definition;
    if (!editor || !definition || isSame(definition, before)) return;
    const { doc } = editor.state;
    // The insertion is an ordinary change, so the update listener sees it and the added blocks are
    // handed in along with the typed ones.
    if (!typed.current) showDefinition(editor, definition);
    else editor.commands.insertContentAt(doc.content.size, [...missingBlocks(doc.toJSON(), definition)]);
  }, [editor, definition]);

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
    extensions: [BaseKit.configure({ underline: false }), OpeningBlocks],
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
  // Filled after it is made, so the first text goes through the same check as later ones and
  // cannot be undone.
  if (definition) showDefinition(editor, definition);
  return editor;
}

/** Not as a change, which the author could undo. */
function showDefinition(editor: Editor, definition: SceneContent): void {
  // A fresh state with the same plugins starts the undo history over, and setting it directly
  // fires no update, so nothing counts as typed. The caret keeps its position as far as the new
  // text reaches: 40 in a document of size 12 becomes 12, and from there the nearest valid place
  // is sought backwards first.
  const { plugins, selection } = editor.state;
  const doc = readable(editor, definition);
  const caret = doc.resolve(Math.min(selection.head, doc.content.size));
  editor.view.updateState(EditorState.create({ doc, plugins, selection: Selection.near(caret, -1) }));
}

/** What another version wrote with more than bold and italics keeps its words. */
function readable({ schema }: Editor, definition: SceneContent): Node {
  // Unknown nodes or marks make nodeFromJSON throw, and check throws on nodes in places the schema
  // forbids. Either way the text is split at its line breaks and built again without formatting.
  try {
    const doc = schema.nodeFromJSON(definition);
    doc.check();
    return doc;
  } catch {
    return schema.nodeFromJSON(docFrom(...definitionText(definition).split("\n")));
  }
}
