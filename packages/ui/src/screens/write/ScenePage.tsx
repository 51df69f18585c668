import type { SceneContent } from "@marlevo/core";
import { Button, EmptyText, takeFreeKeyboard } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useState } from "react";
import { readScene } from "../../editor/readScene";
import { SceneEditor } from "../../editor/SceneEditor";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { currentWriteEditor, registerWriteEditor, requestWriteFocus } from "../../state/writeFocus";
import type { CaretSpot } from "../../state/writingPositions";
import { type CaretMemory, useCaretMemory } from "./useCaretMemory";

/** The open scene, or why there is none. */
export function ScenePage() {
  const { select } = useController();
  const nodeId = useProject((state) => state.editing?.nodeId);
  const loadKey = useProject((state) => state.editing?.loadKey);
  const loading = useProject((state) => state.loading);
  const selectedId = useProject((state) => state.selectedId);
  const isGlossaryOpen = useProject((state) => state.glossaryView !== null);
  const carets = useCaretMemory();

  if (isGlossaryOpen) return <GlossaryToCome />;
  if (nodeId !== undefined && loadKey !== undefined) {
    return <Scene key={loadKey} nodeId={nodeId} loadKey={loadKey} carets={carets} />;
  }
  if (loading === "running") return null;
  if (loading === "done") return <EmptyText>{t("manuscript.placeholder")}</EmptyText>;
  return (
    <EmptyText action={<Button onClick={() => void select(selectedId)}>{t("manuscript.readAgain")}</Button>}>
      {t("manuscript.unreadable")}
    </EmptyText>
  );
}

/** The glossary takes the text's place. Until it is built, the way back to the text stands there. */
function GlossaryToCome() {
  const { glossary } = useController();
  function back(): void {
    requestWriteFocus();
    glossary.closeView();
  }
  return (
    <EmptyText
      action={
        <Button ref={takeFreeKeyboard} onClick={back}>
          Volver al texto
        </Button>
      }
    >
      Aquí reunirás las palabras propias de tu mundo, con lo que significan.
    </EmptyText>
  );
}

interface SceneProps {
  readonly nodeId: string;
  readonly loadKey: number;
  readonly carets: CaretMemory;
}

/** One text from the moment it is opened until another takes its place. */
function Scene(props: SceneProps) {
  const { currentContent } = useController();
  const [content] = useState(() => {
    const text = currentContent();
    return text && readScene(text);
  });
  return content ? <Text {...props} content={content} /> : <EmptyText>{t("manuscript.unknown")}</EmptyText>;
}

const START: CaretSpot = { block: 0, offset: 0 };

function Text({ nodeId, loadKey, carets, content }: SceneProps & { readonly content: SceneContent }) {
  const { documentChanged, setSelectionWords } = useController();
  const isLocked = useProject((state) => state.editing?.isLocked);
  const [restore] = useState(() => carets.spotIn(nodeId) ?? START); // or it would show as far down as the scene before it

  function announce(editor: Editor | null): void {
    if (!editor) {
      setSelectionWords(0);
      if (currentWriteEditor()?.view.hasFocus()) requestWriteFocus(); // for the text that takes this one's place
    }
    registerWriteEditor(editor);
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
