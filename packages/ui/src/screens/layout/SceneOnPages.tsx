import { newDocumentRecord, type SceneContent } from "@marlevo/core";
import { type LiveEdit, parseBlockId } from "@marlevo/layout-engine";
import type { StoryEditor, StoryEditorProps, WritingPlace } from "@marlevo/layout-ui";
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { createStoryEditor } from "../../editor/createStoryEditor";
import { readScene } from "../../editor/readScene";
import { useEarlyText } from "../../editor/useEarlyText";
import { t } from "../../i18n/t";
import type { StoryPiece } from "../../state/projectController";
import { useCaretMemory } from "../../state/useCaretMemory";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { logEditing, useEditingLog } from "./useEditingLog";

interface SceneOnPagesProps extends StoryEditorProps {
  readonly onWrite: (edit: LiveEdit) => void;
  /** The author leaves the text, with or without having written. */
  readonly onLeave: (piece: StoryPiece) => void;
}

interface OpenStoryEditor extends StoryEditor {
  readonly type: (text: string, caret?: number) => void;
}

/**
 * A scene as it is written on the pages. It is the project's open scene, as on the write screen: whatever is typed is saved,
 * and kept beside another device's text, in the same way. The scene before it stays until this one was read.
 */
export function SceneOnPages(props: SceneOnPagesProps) {
  const { sceneId, start, isAwaited = false } = props;
  const { select, store } = useController();
  useEditingLog();
  const nodeId = useProject(({ editing }) => editing?.nodeId);
  const loadKey = useProject(({ editing }) => editing?.loadKey);
  const [text, setText] = useState<TextKey | null>(null);
  if (!isAwaited && nodeId === sceneId && loadKey !== undefined && loadKey !== text?.loadKey)
    setText({ nodeId, loadKey });

  const editor = useRef<OpenStoryEditor>(null);
  const early = useRef<HTMLTextAreaElement>(null);
  useEarlyText(early, sceneId, start);
  const hand = useEffectEvent((next: OpenStoryEditor | null) => {
    props.onEditor(next);
    // While the window closes a scene takes no typing, and the text waits to be carried there.
    if (!next || !early.current?.value || store.getState().editing?.isLocked) return;
    next.type(early.current.value, early.current.selectionEnd);
    early.current.value = "";
  });
  const close = useEffectEvent(props.onClose);
  useEffect(() => editor.current?.select(start.anchor, start.caret), [start]); // pressed again before the scene was read
  useEffect(() => {
    if (isAwaited) return early.current?.focus({ preventScroll: true });
    const look = () => {
      const { loading, editing } = store.getState();
      if (loading !== "running" && editing?.nodeId !== sceneId) close();
    };
    if (store.getState().editing?.nodeId === sceneId) hand(editor.current);
    else {
      hand(null);
      early.current?.focus({ preventScroll: true });
    }
    void select(sceneId);
    look();
    return store.subscribe(look);
  }, [select, store, sceneId, isAwaited]);

  // Another text may take this one's place while the author writes, and the caret stays.
  const [place, setPlace] = useState<WritingPlace | null>(null);
  const isHere = text !== null && parseBlockId(place?.caret.blockId ?? "")?.nodeId === text.nodeId;
  return (
    <>
      {/* What is typed before the scene is read would otherwise end up in the one before. */}
      <textarea ref={early} tabIndex={-1} aria-label={t("layoutScreen.storyEditorLabel")} />
      {text && (
        <OpenText
          {...props}
          {...text}
          key={text.loadKey}
          start={isHere && place ? place : start}
          onEditor={(next) => {
            editor.current = next;
            hand(next);
          }}
          onPlace={(next) => {
            setPlace(next);
            props.onPlace(next);
          }}
        />
      )}
    </>
  );
}

interface TextKey {
  readonly nodeId: string;
  readonly loadKey: number;
}

interface OpenTextProps extends Omit<SceneOnPagesProps, "onEditor">, TextKey {
  readonly onEditor: (editor: OpenStoryEditor | null) => void;
}

function OpenText(props: OpenTextProps) {
  const { nodeId, loadKey } = props;
  const controller = useController();
  const carets = useCaretMemory();
  const isLocked = useProject(({ editing }) => editing?.isLocked === true);
  const holder = useRef<HTMLDivElement>(null);
  const open = useEffectEvent((element: HTMLElement) => {
    const content = controller.currentContent();
    const readable = content && readScene(content);
    if (!readable) {
      logEditing(`no se pudo leer la escena ${nodeId}`);
      return useWorkspace.getState().setMode("write"); // which says why nobody can write in it
    }
    const { length } = readable.content;
    logEditing(`abre la escena ${nodeId} (bloques 0-${length - 1})`);
    logEditing(`escena cargada: ${length} párrafos`);
    let isChanged = false;
    let before: SceneContent | undefined;
    let after: SceneContent = readable;
    const { commands, destroy } = createStoryEditor(element, {
      nodeId,
      content: readable,
      start: props.start,
      isLocked: () => isLockedNow(),
      onChange(read, words, readCaret) {
        if (!isChanged) void controller.keepStoryVersion(nodeId);
        isChanged = true;
        controller.documentChanged(loadKey, read, words, readCaret);
        const spot = readCaret();
        if (spot) carets.keep(nodeId, spot); // a key may lead to the next screen before the pages show the last letter
      },
      onWrite(edit) {
        after = { type: "doc", content: edit.nodes };
        before ??= after;
        tellWritten(edit);
      },
      onPlace: (place) => tellPlace(place),
    });
    props.onEditor({
      ...commands,
      restore() {
        if (!isChanged) return;
        commands.place(); // the last key is drawn, and not after the text that comes back
        tellWritten({ nodeId, nodes: readable.content });
        after = before ?? after;
        // «Cancelar» stands beside «Listo», and hours of writing may go with it: they stay among the versions.
        void controller.restoreVersion(nodeId, newDocumentRecord(nodeId, content), "Antes de cancelar en Maquetar");
      },
      async save() {
        const isSaved = await controller.settle();
        if (!isSaved) logEditing("NO se pudo guardar (el editor sigue abierto)");
        else if (isChanged) logEditing("guardado");
        return isSaved;
      },
    });
    return () => {
      props.onEditor(null);
      destroy();
      if (before) tellLeft({ nodeId, before, after });
    };
  });
  const isLockedNow = useEffectEvent(() => isLocked);
  const tellWritten = useEffectEvent(props.onWrite);
  const tellLeft = useEffectEvent(props.onLeave);
  const tellPlace = useEffectEvent((place: WritingPlace | null) => {
    const spot = place && parseBlockId(place.caret.blockId);
    if (spot) carets.keep(nodeId, { block: spot.index, offset: place.caret.offset, ...place.caret.around });
    props.onPlace(place);
  });
  useLayoutEffect(() => (holder.current ? open(holder.current) : undefined), []);
  return <div ref={holder} />;
}
