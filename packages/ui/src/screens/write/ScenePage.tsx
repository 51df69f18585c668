/*
 * Decides what fills the writing page: the glossary, the open scene as a form or as running text,
 * or a message on why there is no text. The checks in OpenScene run in order of precedence, and
 * the first that fits wins. Running text is mounted anew for each loadKey, so an editor and its
 * content belong to one load. What must outlive an editor, namely its undo history, its caret and
 * the keyboard focus, is handed to modules outside the component when it goes.
 */
import {
  type BinderNode,
  type CaretSpot,
  customKindIds,
  isLoreKind,
  makeLocator,
  parseSheet,
  remembered,
  type SceneContent,
} from "@marlevo/core";
import { Button, EmptyText } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { type RefObject, useRef, useState } from "react";
import { bringBackHistory, keepHistory } from "../../editor/keptHistory";
import { SceneEditor } from "../../editor/SceneEditor";
import { typeText } from "../../editor/typeText";
import { type TextKey, t } from "../../i18n/t";
import type { CaretMemory } from "../../state/caretMemory";
import type { ProjectState } from "../../state/projectState";
import { useCaretMemory } from "../../state/useCaretMemory";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { currentWriteEditor, registerWriteEditor, requestWriteFocus } from "../../state/writeFocus";
import { EarlyText } from "./EarlyText";
import { GlossaryView } from "./glossary/GlossaryView";
import { OpenText } from "./OpenText";
import { SheetView } from "./sheet/SheetView";

/**
 * Both children need the field and the caret memory, so they are made here. EarlyText stands
 * outside OpenScene and thus stays mounted while scenes come and go, with the words typed into it.
 */
export function ScenePage() {
  const carets = useCaretMemory();
  const early = useRef<HTMLTextAreaElement>(null);
  return (
    <>
      <EarlyText field={early} carets={carets} />
      <OpenScene early={early} carets={carets} />
    </>
  );
}

interface OpenSceneProps {
  /** Holds what was typed before the scene was there. */
  readonly early: RefObject<HTMLTextAreaElement | null>;
  readonly carets: CaretMemory;
}

/** The open scene, or why there is none. */
function OpenScene({ early, carets }: OpenSceneProps) {
  const { select } = useController();
  const nodeId = useProject((state) => state.editing?.nodeId);
  const loadKey = useProject((state) => state.editing?.loadKey);
  const loading = useProject((state) => state.loading);
  const selectedId = useProject((state) => state.selectedId);
  const isGlossaryOpen = useProject((state) => state.glossaryView !== null);
  const ficha = useProject(openFicha);
  const isSheet = useWorkspace((state) => state.sheetView);

  // Comes first, so the glossary takes the page even while a scene is open.
  if (isGlossaryOpen) return <GlossaryView />;
  if (nodeId !== undefined && loadKey !== undefined) {
    // The form is keyed by the node, so a new load of the same scene reaches it as a changed prop.
    // The text below is keyed by loadKey and starts over instead.
    if (ficha && isSheet) return <SheetView key={nodeId} node={ficha} loadKey={loadKey} />;
    return (
      <>
        {ficha && <ShowAsSheet />}
        <OpenText key={loadKey}>
          {(content) => <Text nodeId={nodeId} loadKey={loadKey} early={early} carets={carets} content={content} />}
        </OpenText>
      </>
    );
  }
  // From here on no scene is open. Nothing shows while one is being read, or a message would flash
  // up between two scenes.
  if (loading === "running") return null;
  if (loading === "done") return <EmptyText>{t("manuscript.placeholder")}</EmptyText>;
  if (loading === "elsewhere") return <Elsewhere text="manuscript.elsewhere" button="manuscript.beginAnew" />;
  if (loading === "outdated") return <Elsewhere text="manuscript.outdated" button="manuscript.openOlder" />;
  // Takes whatever value of loading is left, so a new value needs its own branch above or it will
  // be shown as unreadable. The button selects the same id once more to repeat the reading.
  return (
    <EmptyText action={<Button onClick={() => void select(selectedId)}>{t("manuscript.readAgain")}</Button>}>
      {t("manuscript.unreadable")}
    </EmptyText>
  );
}

/** No place to type: a first sentence would stand against the text that lies on the other computer. */
function Elsewhere({ text, button }: { readonly text: TextKey; readonly button: TextKey }) {
  const { beginAnew } = useController();
  function begin(): void {
    // Asked for before the text exists: the button that was clicked has the focus, and it goes
    // away once a scene is open.
    requestWriteFocus();
    void beginAnew();
  }
  return <EmptyText action={<Button onClick={begin}>{t(button)}</Button>}>{t(text)}</EmptyText>;
}

function ShowAsSheet() {
  // Only the setter is needed, so the store is read without following it.
  const { setSheetView } = useWorkspace.getState();
  function show(): void {
    requestWriteFocus();
    setSheetView(true);
  }
  return (
    <Button kind="link" className="mlv-write__as-sheet" onClick={show}>
      {t("sheet.asSheet")}
    </Button>
  );
}

/**
 * Where a scene opens when no caret is remembered for it.
 */
const START: CaretSpot = { block: 0, offset: 0 };

interface TextProps extends OpenSceneProps {
  readonly nodeId: string;
  /**
   * Goes back with each change, so that documentChanged can tell which load the change belongs to.
   */
  readonly loadKey: number;
  readonly content: SceneContent;
}

/** One text from the moment it is opened until another takes its place. */
function Text({ nodeId, loadKey, early, carets, content }: TextProps) {
  const { documentChanged, setSelectionWords, store } = useController();
  const isLocked = useProject((state) => state.editing?.isLocked);
  const [restore] = useState(() => carets.spotIn(nodeId) ?? START); // or it would show as far down as the scene before it

  // Gets the editor when there is one and null when it goes. The kept history comes back before
  // the early text is typed in, so that those words are a new step on top of it.
  function announce(editor: Editor | null): void {
    if (editor) {
      bringBackHistory(nodeId, editor);
      takeEarlyText(editor);
    } else {
      // The selected words belonged to the text that goes. Without this the status bar would go on
      // showing their number.
      setSelectionWords(0);
      const left = currentWriteEditor();
      if (left) keepHistory(nodeId, left);
      if (left?.view.hasFocus()) requestWriteFocus(); // for the text that takes this one's place
    }
    // Must come last: until then currentWriteEditor still gives the editor that leaves, whose
    // history and focus are read above.
    registerWriteEditor(editor);
  }

  // Moves the early words into the text if there are any, if this scene is still the selected one
  // and if it is not locked. Otherwise they stay in the field. The store is asked at the moment of
  // the call, since another scene may have been selected after this one was drawn.
  function takeEarlyText({ view }: Editor): void {
    const { editing, selectedId } = store.getState();
    if (!early.current?.value || selectedId !== nodeId || editing?.isLocked) return;
    typeText(view, early.current.value, early.current.selectionEnd);
    // Emptied, or the next editor would get the same words again.
    early.current.value = "";
  }

  return (
    <SceneEditor
      content={content}
      isLocked={isLocked}
      restore={restore}
      onChange={(...change) => documentChanged(loadKey, ...change)}
      onSelection={setSelectionWords}
      onCaret={(spot) => carets.keep(nodeId, spot)}
      onEditor={announce}
    />
  );
}

/** A scene with fields, which can be shown as a form. */
function openFicha({ manifest, editing }: ProjectState): BinderNode | undefined {
  // Each missing step ends in undefined: no manifest, no open text, a node that the binder does
  // not hold, another kind of node, or a content without sections.
  const node = manifest && editing && makeLocator(manifest.binder)(editing.nodeId)?.node;
  const isFicha = node && isLoreKind(node.loreKind, customKindIds(manifest.lore));
  return isFicha && hasFields(editing.record.content) ? node : undefined;
}

/**
 * Wrapped in remembered because openFicha is a selector, which may run on any change of the
 * project, and parsing the sheet each time would be wasted work.
 */
const hasFields = remembered((content: SceneContent) => parseSheet(content).sections.length > 0);
