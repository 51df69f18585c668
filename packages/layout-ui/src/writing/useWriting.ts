import { BLOCK_END } from "@marlevo/core";
import { isPlainEscape, startDrag } from "@marlevo/kit";
import {
  type Flow,
  findBlock,
  locateCaret,
  pageOfSlot,
  parseBlockId,
  resolveCaret,
  type StoryCaret,
} from "@marlevo/layout-engine";
import { type KeyboardEvent, type PointerEvent, type RefObject, useLayoutEffect, useRef, useState } from "react";
import type { StorySelection } from "../caret/storyBoxes";
import { storyHitAt } from "../caret/storyHitAt";
import type { TextStyles } from "../panels/StylesPanel";
import { stepByBlock } from "./stepByBlock";
import { isLineKey, type LineKey, stepByLine } from "./stepByLine";
import type { StoryEditor, StoryEditorProps, WritingPlace } from "./storyEditor";

/** What the author does to the book's text on its pages. */
export interface Writing {
  /** null while no scene is open. */
  readonly editorProps: StoryEditorProps | null;
  readonly editor: StoryEditor | null;
  readonly place: WritingPlace | null;
  /** Those at the caret. */
  readonly styles: TextStyles | undefined;
  /** As the pages show them. */
  readonly marks: StoryMarksPlace | null;
  /** Puts the caret where the text was pressed, and selects as far as the pointer goes. false where there is no text. */
  readonly press: (press: PointerEvent) => boolean;
  /** The one that was pressed twice. */
  readonly selectWord: () => void;
  /** Puts the caret into the text, in whatever scene. */
  readonly goTo: (caret: StoryCaret) => void;
  /** Takes the keyboard for a paragraph that its scene is about to get. The answer opens it, or says that it doesn't come. */
  readonly await: (caret: StoryCaret) => (isThere: boolean) => void;
  readonly onKeyDown: (press: KeyboardEvent) => void;
  /** Stays open when the text can't be saved. */
  readonly finish: () => Promise<void>;
  readonly cancel: () => void;
  /** At once. What was typed is kept and saved all the same. */
  readonly leave: () => void;
}

interface StoryMarksPlace {
  readonly caret: StoryCaret;
  readonly selection: StorySelection | null;
  /** That of the caret; null where the text has not flowed yet. */
  readonly page: number | null;
  /** It is where the author has just pressed. */
  readonly isPressed: boolean;
}

/** Where a press or a key has put the caret. It says more than the editor knows: on which of two lines, and how far to the right. */
interface PutCaret {
  readonly caret: StoryCaret;
  readonly x?: number | undefined;
  /** The author sees it there, and the pages stay still under the pointer. */
  readonly isPressed?: boolean;
}

interface GoTo extends Omit<PutCaret, "caret"> {
  /** Selects as far as there. */
  readonly extend?: boolean;
}

/** Where the author is, as the editor told it, and the opening of the scene that it was told for. */
interface ToldPlace {
  readonly scene: object;
  readonly place: WritingPlace;
}

export function useWriting(ground: RefObject<HTMLElement | null>, flow: Flow): Writing {
  const [scene, setScene] = useState<Pick<StoryEditorProps, "sceneId" | "start" | "isAwaited"> | null>(null);
  const [editor, setEditor] = useState<StoryEditor | null>(null);
  const [told, setTold] = useState<ToldPlace | null>(null);
  const [put, setPut] = useState<PutCaret | null>(null);
  // A key may be pressed before the last one was drawn, and a drag outlasts many drawings.
  const latest = useRef({ flow, scene, editor, put });
  /** The last two. */
  const presses = useRef<readonly [StoryCaret | null, StoryCaret | null]>([null, null]);
  useLayoutEffect(() => {
    latest.current = { flow, scene, editor, put };
  });

  function goTo(caret: StoryCaret, { extend = false, ...how }: GoTo = {}): void {
    const { scene: opened, editor: open } = latest.current;
    const isOpen = opened !== null && isIn(opened.sceneId, caret);
    const anchor = extend ? isOpen && (open?.place() ?? opened.start).anchor : caret;
    if (anchor) select(anchor, caret, how);
  }

  function select(anchor: StoryCaret, caret: StoryCaret, how: Omit<PutCaret, "caret"> = {}): void {
    const sceneId = parseBlockId(caret.blockId)?.nodeId;
    if (sceneId === undefined) return;
    const { scene: opened, editor: open } = latest.current;
    setPut({ caret, ...how });
    if (sceneId === opened?.sceneId && open) open.select(anchor, caret);
    else setScene({ sceneId, start: { anchor, caret } });
  }

  function hitAt({ clientX, clientY }: { readonly clientX: number; readonly clientY: number }): StoryCaret | null {
    const hit = storyHitAt(clientX, clientY, latest.current.flow.blocks);
    return hit && parseBlockId(hit.blockId) ? hit : null;
  }

  function press(pointer: PointerEvent): boolean {
    const hit = hitAt(pointer);
    presses.current = [presses.current[1], hit];
    if (!hit || !ground.current) return false;
    goTo(hit, { extend: pointer.shiftKey && latest.current.scene !== null, isPressed: true });
    const { pointerId, clientX, clientY } = pointer;
    // The page that was pressed may be gone once the wheel has turned.
    startDrag(
      { pointerId, clientX, clientY, currentTarget: ground.current },
      {
        heldFromPx: TREMBLING_PX,
        onMove({ rightPx, downPx }, moved) {
          const next = hitAt(moved);
          const isMeant = Math.hypot(rightPx, downPx) > TREMBLING_PX || isSameText(hitAt({ clientX, clientY }), hit);
          if (next && isMeant) goTo(next, { extend: true, isPressed: isSamePlace(next, hit) });
        },
      },
    );
    return true;
  }

  function selectWord(): void {
    const [hit] = presses.current; // the pages may have moved before the second one
    if (!hit?.around) return;
    const { before, after } = hit.around;
    const text = before + after;
    // To the right of a line lies the blank or the break that ends it: written over, it would join two lines.
    const word = [before.length, before.length - 1]
      .map((offset) => WORDS.segment(text).containing(offset))
      .find((found) => found?.segment.trim() && found.segment !== BLOCK_END);
    if (!word) return;
    const at = (offset: number): StoryCaret => ({
      blockId: hit.blockId,
      offset: (hit.offset - before.length + offset) as StoryCaret["offset"],
      around: { before: text.slice(0, offset), after: text.slice(offset) },
    });
    select(at(word.index), at(word.index + word.segment.length), { isPressed: true });
  }

  // A text that is being left tells its place once more. Taken for that of the next one, it would move the pages under the pointer.
  const place = told && told.scene === scene && isIn(scene.sceneId, told.place.caret) ? told.place : null;

  /** Brings the pages up to date first. Before the scene has opened the caret is where it will start. */
  function caretNow(): PutCaret | null {
    const { editor: open, scene: opened } = latest.current;
    const now = open ? open.place() : !opened?.isAwaited && opened?.start;
    const caret = now && resolveCaret(latest.current.flow.blocks, now.caret);
    if (!caret) return null;
    const known = latest.current.put;
    return known && isSamePlace(known.caret, caret) ? known : { caret };
  }

  function followLine(key: LineKey, extend: boolean): void {
    const from = caretNow();
    const step = from && stepByLine(latest.current.flow, from.caret, key, from.x);
    if (step) goTo(step.caret, { x: step.x, extend });
  }

  function actOf(key: KeyboardEvent): (() => void) | null {
    if (isPlainEscape(key) || (key.key === "Enter" && (key.ctrlKey || key.metaKey))) return () => void finish();
    if (key.ctrlKey || key.metaKey || key.altKey) return null;
    if (isLineKey(key.key)) return followLine.bind(null, key.key, key.shiftKey);
    if (key.key !== "ArrowLeft" && key.key !== "ArrowRight") return null;
    const now = editor?.place();
    const from = now && (key.shiftKey || isSamePlace(now.anchor, now.caret)) ? caretNow() : null;
    const next = from && stepByBlock(latest.current.flow, from.caret, key.key === "ArrowLeft" ? -1 : 1);
    return next && (() => goTo(next, { extend: key.shiftKey }));
  }

  function close(opened: typeof scene): void {
    if (latest.current.scene !== opened) return; // the author has gone on to another one
    setScene(null);
    ground.current?.focus({ preventScroll: true });
  }

  async function finish(): Promise<void> {
    const { scene: opened, editor: open } = latest.current;
    if (await open?.save()) close(opened); // without an editor, something may have been typed for it already
  }

  const marks = scene && place && marksOf(flow, place, put);
  return {
    editorProps: scene && {
      ...scene,
      onEditor: setEditor,
      onPlace: (next) => setTold(next && { scene, place: next }),
      onClose: () => close(scene),
    },
    editor,
    place,
    styles:
      editor && place && marks
        ? {
            styleId: findBlock(flow.blocks, marks.caret.blockId)?.style.id ?? null,
            characterId: place.characterId,
            apply: editor.setStyle,
            applyCharacter: editor.setCharacterStyle,
          }
        : undefined,
    marks,
    press,
    selectWord,
    goTo,
    await(caret) {
      const sceneId = parseBlockId(caret.blockId)?.nodeId ?? "";
      const awaited = { sceneId, start: { anchor: caret, caret }, isAwaited: true };
      setPut({ caret });
      setScene(awaited);
      return (isThere) =>
        setScene((now) => {
          if (now !== awaited) return now; // the author has gone on
          return isThere ? { ...awaited, isAwaited: false } : null;
        });
    },
    onKeyDown(key) {
      const act = key.nativeEvent.isComposing ? null : actOf(key);
      if (!act) return;
      key.preventDefault();
      key.stopPropagation();
      act();
    },
    finish,
    cancel() {
      editor?.restore();
      close(scene);
    },
    leave: () => close(scene),
  };
}

/** So far a hand moves that only presses. Where the pages have moved meanwhile, it would select all between. */
const TREMBLING_PX = 8;

const WORDS = new Intl.Segmenter("es", { granularity: "word" });

function isIn(sceneId: string, { blockId }: StoryCaret): boolean {
  return parseBlockId(blockId)?.nodeId === sceneId;
}

function isSamePlace(a: StoryCaret, b: StoryCaret): boolean {
  return a.blockId === b.blockId && a.offset === b.offset;
}

function isSameText(a: StoryCaret | null, b: StoryCaret): boolean {
  return a?.around?.before === b.around?.before && a?.around?.after === b.around?.after;
}

function marksOf(flow: Flow, { anchor, caret: head }: WritingPlace, put: PutCaret | null): StoryMarksPlace | null {
  const shown = resolveCaret(flow.blocks, head);
  if (!shown) return null;
  const known = put && isSamePlace(put.caret, shown) ? put : { caret: shown };
  const { caret, isPressed = false } = known;
  const slot = locateCaret(flow, caret)?.slot;
  const start = isSamePlace(anchor, head) ? null : resolveCaret(flow.blocks, anchor);
  const ends = start && [start, shown].toSorted((a, b) => indexOf(a) - indexOf(b) || a.offset - b.offset);
  return {
    caret,
    selection: ends?.[0] && ends[1] ? { from: ends[0], to: ends[1] } : null,
    page: slot === undefined ? null : pageOfSlot(flow.plan, slot),
    isPressed,
  };
}

function indexOf({ blockId }: StoryCaret): number {
  return parseBlockId(blockId)?.index ?? 0;
}
