import {
  type ComponentProps,
  type KeyboardEvent,
  type PointerEvent,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from "react";
import { classes } from "../components/base/classes";
import { DrawingView, type ViewLimits } from "./DrawingView";
import "./drawing.css";
import { startPan, usePanning } from "./usePanning";

interface StageProps extends ComponentProps<"div"> {
  readonly view: DrawingView;
  /** What the first button moves: the drawing where nothing lies (usual), the drawing wherever it is pressed, or nothing. */
  readonly hand?: "ground" | "everywhere" | "never";
  /** How much closer a notch of the wheel brings the drawing. */
  readonly wheelStep?: number;
}

/**
 * The window onto a drawing: wheel and pinch zoom under the pointer, the middle button and the space bar move it,
 * and with the keyboard + and − zoom, 0 shows the whole and the arrows go along. Whatever lies in it goes first:
 * a press whose event it stops, or a key whose default it prevents, is not the stage's.
 */
export function Stage({ view, hand = "ground", wheelStep = 1.1, ref, children, ...rest }: StageProps) {
  const stage = useRef<HTMLDivElement>(null);
  useImperativeHandle(ref, () => stage.current as HTMLDivElement);
  usePanning(stage, (step) => view.panBy(step), hand === "everywhere");

  useLayoutEffect(() => view.seenThrough(stage.current), [view]);
  useEffect(() => {
    const element = stage.current;
    // React's own wheel listeners can't keep the page from scrolling.
    const onWheel = (wheel: WheelEvent) => {
      wheel.preventDefault();
      view.zoomBy(wheelStep ** notches(wheel), wheel);
    };
    element?.addEventListener("wheel", onWheel, { passive: false });
    return () => element?.removeEventListener("wheel", onWheel);
  }, [view, wheelStep]);

  const onPointerDown = (press: PointerEvent<HTMLDivElement>) => {
    rest.onPointerDown?.(press);
    if (press.button === 0 && hand === "ground" && !press.isPropagationStopped()) {
      startPan(press, press.currentTarget, (step) => view.panBy(step));
    }
  };
  const onKeyDown = (key: KeyboardEvent<HTMLDivElement>) => {
    rest.onKeyDown?.(key);
    if (key.defaultPrevented || key.ctrlKey || key.metaKey || key.altKey || !moveByKey(view, key.key)) return;
    key.preventDefault();
  };

  return (
    // biome-ignore lint/a11y/useSemanticElements: a drawing is no set of fields
    <div
      role="group"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the drawing is moved and zoomed with the keyboard
      tabIndex={0}
      {...rest}
      className={classes("mlv-stage", rest.className)}
      ref={stage}
      onPointerDown={onPointerDown}
      onKeyDown={onKeyDown}
    >
      {children}
    </div>
  );
}

/** The view of a drawing for as long as its component is there. */
export function useDrawingView(limits: ViewLimits): DrawingView {
  const [view] = useState(() => new DrawingView(limits));
  return view;
}

/** The zoom, for what shows it. Panning does not draw it anew. */
export function useZoom(view: DrawingView): number {
  return useSyncExternalStore(view.subscribe, () => view.place.zoom);
}

/** A touchpad reports many small turns where a mouse reports whole notches, and a pinch as turns with Ctrl. */
function notches({ deltaY, deltaMode, ctrlKey }: WheelEvent): number {
  const px = deltaMode === WheelEvent.DOM_DELTA_PIXEL ? deltaY : deltaY * 40;
  return Math.max(-1, Math.min(1, -px / (ctrlKey ? 10 : 100)));
}

const KEY_STEP_PX = 60;

function moveByKey(view: DrawingView, key: string): boolean {
  switch (key) {
    case "+":
      view.zoomBy(1.25);
      return true;
    case "-":
      view.zoomBy(1 / 1.25);
      return true;
    case "0":
      view.reset();
      return true;
    case "ArrowLeft":
      view.panBy({ rightPx: KEY_STEP_PX, downPx: 0 });
      return true;
    case "ArrowRight":
      view.panBy({ rightPx: -KEY_STEP_PX, downPx: 0 });
      return true;
    case "ArrowUp":
      view.panBy({ rightPx: 0, downPx: KEY_STEP_PX });
      return true;
    case "ArrowDown":
      view.panBy({ rightPx: 0, downPx: -KEY_STEP_PX });
      return true;
    default:
      return false;
  }
}
