import { isInTextBox, isPlainEscape, keepPress, useWindowKeys } from "@marlevo/kit";
import type { RefObject } from "react";
import type { PageTurning } from "../canvas/usePageTurning";
import type { Frames } from "../frames/useFrames";
import { SELECT, TOOLS, type Tool } from "./tools";

export interface LayoutHistory {
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  readonly onUndo: () => void;
  readonly onRedo: () => void;
}

interface CanvasKeys {
  readonly ground: RefObject<HTMLElement | null>;
  /** null while there is only the master. */
  readonly turning: PageTurning | null;
  readonly frames: Frames;
  readonly nudge: (right: number, down: number) => void;
  readonly tool: Tool;
  readonly onTool: (tool: Tool) => void;
  /** Makes the tool's frame in the middle of the page. */
  readonly onDraw: () => void;
  /** Puts the caret into the text of the page. */
  readonly onWrite: () => void;
  readonly history: LayoutHistory | undefined;
  /** Closes what is open beside the pages, or in their place. Without it, Escape leads back to writing once nothing is chosen. */
  readonly onEscape: (() => void) | undefined;
}

/** The keys of the pages, wherever the keyboard is, but not while the author types or a dialog or menu is open. */
export function useCanvasKeys(keys: CanvasKeys): void {
  // Before the rest of the window, which takes Escape for the way back to writing.
  useWindowKeys("first", (press) => {
    const { target } = press;
    if (press.defaultPrevented || isTakenElsewhere(press)) return;
    const isOnPages = target === document.body || keys.ground.current?.contains(target as Node);
    const act = findAct(press, keys, Boolean(isOnPages));
    if (!act) return;
    keepPress(press);
    act();
  });
}

function findAct(press: KeyboardEvent, keys: CanvasKeys, isOnPages: boolean): (() => void) | undefined {
  const { turning, frames, tool, onTool, onDraw, onWrite, nudge, history } = keys;
  const letter = press.key.toLowerCase();
  if (press.ctrlKey || press.metaKey) {
    if (!history || press.altKey) return undefined;
    if (letter === "z" && !press.shiftKey) return () => history.canUndo && history.onUndo();
    if (letter === "y" || letter === "z") return () => history.canRedo && history.onRedo();
    return undefined;
  }
  if (press.altKey) return undefined;
  if (isPlainEscape(press)) {
    if (frames.preview.get()) return undefined;
    if (frames.opened) return () => frames.open(null);
    if (!frames.chosen && tool === SELECT) return keys.onEscape;
    return () => {
      frames.drop();
      onTool(SELECT);
    };
  }
  if (turning && press.key === "PageDown") return () => turning.goTo(turning.page + 1);
  if (turning && press.key === "PageUp") return () => turning.goTo(turning.page - 1);
  const taken = TOOLS.find((each) => each.letter === letter);
  if (taken) return () => onTool(taken);
  if (!isOnPages) return undefined;
  if (press.key === "Enter" && tool.draws) return onDraw;
  if (press.key === "Enter" && !(press.target instanceof HTMLButtonElement)) {
    if (!frames.chosen) return turning ? onWrite : undefined;
    return () => frames.open(frames.chosen?.frame.kind === "image" ? "picture" : "text");
  }
  if (!frames.chosen) return undefined;
  if (press.key === "Delete" || press.key === "Backspace") return frames.remove;
  const way = ARROWS[press.key];
  const step = press.shiftKey ? 5 : 0.5;
  return way && (() => nudge(way[0] * step, way[1] * step));
}

const ARROWS: Readonly<Record<string, readonly [right: number, down: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** A list or a tick has a use for plain keys, but none for the way back. */
function isTakenElsewhere(press: KeyboardEvent): boolean {
  const { target, ctrlKey, metaKey } = press;
  if (!(target instanceof Element)) return false;
  if (isInTextBox(press) || target.closest('[aria-modal="true"], [role="menu"], [role$="dialog"]')) return true;
  return !(ctrlKey || metaKey) && target.matches("input, select");
}
