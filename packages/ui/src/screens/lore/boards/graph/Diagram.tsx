/*
 * Shows a graph on a stage and turns presses, drags and keys into choosing and moving things.
 * React draws the middle layer from the drawing and the newer places. During a drag, copies in the
 * layers below and above are moved straight in the DOM, and `onMove` is called only at the drop.
 * Data attributes tie the two together: an event finds its thing by `data-thing`, and a drag finds
 * the elements to copy by `data-thing`, `data-line` and `data-word`.
 */
import { curveBetween, type GraphDrawing, type GraphLink, type NetworkLine, type Size, type Spot } from "@marlevo/core";
import { type DrawingView, Stage, startDrag } from "@marlevo/kit";
import {
  type FocusEvent,
  type KeyboardEvent,
  type PointerEvent,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
} from "react";
import { Bonds } from "./Bonds";
import "./Diagram.css";
import { boxAround, GRAPH_VIEW, linePath, wordPlace } from "./diagramShapes";
import { FamilyLines } from "./FamilyLines";
import { cornerOf, Thing } from "./Thing";

interface DiagramProps {
  readonly label: string;
  readonly view: DrawingView;
  /** undefined until there is one. */
  readonly drawing: GraphDrawing | undefined;
  readonly links: readonly GraphLink[];
  readonly things: readonly { readonly id: string; readonly name: string }[];
  /** Newer than the drawing, where something was moved. What was just added has none until it is drawn. */
  readonly places: ReadonlyMap<string, Spot>;
  readonly chosenId: string | null;
  readonly onChoose: (id: string | null) => void;
  /** Left out where the things stand by themselves. */
  readonly onMove?: ((id: string, to: Spot) => void) | undefined;
}

/** The drawing of a graph. */
export function Diagram({ label, view, drawing, links, things, places, chosenId, onChoose, onMove }: DiagramProps) {
  const box = drawing?.box ?? NO_BOX;
  const svg = useRef<SVGSVGElement>(null);
  const below = useRef<SVGSVGElement>(null);
  const above = useRef<SVGSVGElement>(null);

  // Whatever is chosen elsewhere comes into sight; what was pressed in the drawing stays under the pointer.
  const pressedId = useRef<string>(null);
  // The effect below depends on this too, so a thing chosen before it has a place comes into sight
  // once it gets one.
  const chosenIsDrawn = chosenId !== null && places.has(chosenId);
  const showChosen = useEffectEvent(() => {
    if (chosenIsDrawn && pressedId.current !== chosenId) reveal(chosenId);
    // A press counts for one run only, so the same thing chosen from the list later is revealed
    // again.
    pressedId.current = null;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when another thing is chosen
  useEffect(() => showChosen(), [chosenId, chosenIsDrawn]);

  function reveal(id: string): void {
    const place = places.get(id);
    // For a box of 100 by 40 around (0, 0), the 8 of ground asks for x from -58 to 58 and y from
    // -28 to 28.
    if (place) view.reveal(boxAround([place], box, 8));
  }

  // Choosing a thing leaves them as they are, and there may be thousands.
  const lines = useMemo(() => {
    // A tree's lines come ready from its layout. A network's are checked against the current
    // places, which may be ahead of the drawing.
    if (!drawing) return null;
    if (drawing.kind === "tree") return <FamilyLines lines={drawing.lines} />;
    return <Bonds links={links} lines={linesNow(drawing, links, places)} />;
  }, [drawing, links, places]);

  function onPointerDown(press: PointerEvent): void {
    if (press.button !== 0) return;
    const id = thingOf(press);
    if (id === undefined) {
      onChoose(null);
      return;
    }
    press.stopPropagation();
    // Set before `onChoose`, so that the effect that follows knows of the press and leaves the
    // view where it is.
    pressedId.current = id;
    onChoose(id);
    const start = places.get(id);
    // A tree gives no `onMove`: its things can be chosen but not dragged.
    if (!onMove || !start) return;
    // Filled at the first move, so that a plain click copies nothing.
    let lifted: Lifted | undefined;
    let to = start;
    startDrag(press, {
      onMove({ rightPx, downPx }) {
        lifted ??= lift(id);
        // Pixels become units of the drawing: at 0.5 units per pixel, 30 pixels to the right add
        // 15 to x. Reckoned from the start each time, so rounding does not pile up.
        to = { x: start.x + rightPx * view.unitsPerPx, y: start.y + downPx * view.unitsPerPx };
        lifted.moveTo(to);
      },
      onDrop() {
        // One unit or less counts as a click: from (0, 0), a drop at (1, 0) goes back and one at
        // (2, 0) is kept.
        const isMoved = Math.hypot(to.x - start.x, to.y - start.y) > 1;
        lifted?.layDown(isMoved ? to : undefined);
        if (isMoved) onMove(id, to);
      },
      // The originals stayed in place all along, so taking the copies away is enough.
      onCancel: () => lifted?.layDown(),
    });
  }

  /** Takes a thing and its links off the drawing while they are dragged, so that the hundreds of others need not be drawn again. */
  function lift(id: string): Lifted {
    const parts: Part[] = [];
    function add(mark: "thing" | "line" | "word", of: string, layer: SVGSVGElement | null, put: Part["put"]): void {
      // Escaped, as an id with a quote or backslash in it would break the selector.
      const element = svg.current?.querySelector<SVGElement>(`[data-${mark}="${CSS.escape(of)}"]`);
      // A link without a label has no word to find, and then adds no part.
      if (!element || !layer) return;
      const copy = element.cloneNode(true) as SVGElement;
      layer.append(copy);
      // React still owns the original, so it is made invisible and not taken out of the document.
      element.style.opacity = "0";
      parts.push({ element, copy, put });
    }
    for (const { id: linkId, from, to } of links) {
      const other = places.get(from === id ? to : from);
      if ((from !== id && to !== id) || !other) continue;
      // Keeps the order of the ends whichever of them is dragged, as the arrow's head belongs at
      // `to`.
      const lineTo = (at: Spot) => (from === id ? curveBetween(at, other) : curveBetween(other, at));
      add("line", linkId, below.current, (line, at) => line.setAttribute("d", linePath(lineTo(at))));
      add("word", linkId, below.current, (word, at) => place(word, wordPlace(lineTo(at))));
    }
    // Goes into the layer after the drawing, while its lines went into the one before it.
    add("thing", id, above.current, (thing, at) => placeThing(thing, at, box));
    return {
      moveTo(at) {
        for (const { copy, put } of parts) put(copy, at);
      },
      layDown(at) {
        for (const { element, copy, put } of parts) {
          // The original takes its new place while it is still invisible, and need not wait for
          // the next rendering.
          if (at) put(element, at);
          element.style.opacity = "";
          copy.remove();
        }
      },
    };
  }

  function onKeyDown(key: KeyboardEvent): void {
    const id = thingOf(key);
    // Keys pressed with Ctrl, Meta or Alt are left to the browser.
    if (id === undefined || key.ctrlKey || key.metaKey || key.altKey) return;
    const way = WAYS[key.key];
    if (key.key === "Enter" || key.key === " ") onChoose(id);
    else if (way && onMove) {
      const { x = 0, y = 0 } = places.get(id) ?? {};
      // ArrowLeft takes a thing from (100, 20) to (90, 20), or with Shift to (50, 20).
      const step = key.shiftKey ? 50 : 10;
      onMove(id, { x: x + way[0] * step, y: y + way[1] * step });
    } else return;
    // Reached only when the key did something, so Tab and others keep their effect. For Space and
    // the arrows it also stops the page from scrolling.
    key.preventDefault();
  }

  function onFocus(event: FocusEvent): void {
    const id = thingOf(event);
    // A press gives focus too, and revealing then could shift the drawing under the pointer.
    if (id !== undefined && event.target.matches(":focus-visible")) reveal(id);
  }

  return (
    <Stage view={view} aria-label={label} onPointerDown={onPointerDown} onKeyDown={onKeyDown} onFocus={onFocus}>
      <div ref={view.cover} className="mlv-stage__cover">
        <svg ref={below} viewBox={VIEW_BOX} aria-hidden="true" className="mlv-diagram__lifted" />
        {/* biome-ignore lint/a11y/noSvgWithoutTitle: the stage around it has the name */}
        <svg ref={svg} viewBox={VIEW_BOX} className="mlv-diagram">
          {lines}
          {things.map(({ id, name }) => {
            const place = places.get(id);
            return place && <Thing key={id} id={id} name={name} place={place} box={box} chosen={id === chosenId} />;
          })}
        </svg>
        <svg ref={above} viewBox={VIEW_BOX} aria-hidden="true" className="mlv-diagram__lifted" />
      </div>
    </Stage>
  );
}

const { x, y, width, height } = GRAPH_VIEW.whole;
/**
 * Comes to "-500 -280 1000 560". The three layers share it, so that a copy lies right over its
 * original.
 */
const VIEW_BOX = `${x} ${y} ${width} ${height}`;

/**
 * One constant object, so that the memoised things get an equal `box` at each rendering before
 * there is a drawing.
 */
const NO_BOX: Size = { width: 0, height: 0 };

/**
 * As steps of x and y, where y grows downwards.
 */
const WAYS: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** What follows the pointer, while the drawing lies still. */
interface Lifted {
  readonly moveTo: (at: Spot) => void;
  /** Without a place, where it was. */
  readonly layDown: (at?: Spot) => void;
}

interface Part {
  readonly element: SVGElement;
  readonly copy: SVGElement;
  /** Where it is when the dragged thing is there. */
  readonly put: (element: SVGElement, at: Spot) => void;
}

/** Lines whose ends were moved since the drawing, and new ones, go straight until they are drawn. */
function linesNow(
  drawing: GraphDrawing & { readonly kind: "network" },
  links: readonly GraphLink[],
  places: ReadonlyMap<string, Spot>,
): ReadonlyMap<string, NetworkLine> {
  const isWhereDrawn = (id: string) => isSame(places.get(id), drawing.places.get(id));
  return new Map(
    links.flatMap(({ id, from, to }): [string, NetworkLine][] => {
      const [start, end, drawn] = [places.get(from), places.get(to), drawing.lines.get(id)];
      if (!start || !end) return [];
      // The drawn curve fits only the two places it was made for, so one moved end is enough to
      // replace it. A link added since has no drawn curve at all.
      return [[id, drawn && isWhereDrawn(from) && isWhereDrawn(to) ? drawn : curveBetween(start, end)]];
    }),
  );
}

function isSame(a: Spot | undefined, b: Spot | undefined): boolean {
  return a?.x === b?.x && a?.y === b?.y;
}

function place(element: Element | null, { x, y }: Spot): void {
  element?.setAttribute("x", String(x));
  element?.setAttribute("y", String(y));
}

function placeThing(thing: SVGElement, at: Spot, box: Size): void {
  place(thing.querySelector("rect"), cornerOf(at, box));
  place(thing.querySelector("text"), at);
}

function thingOf({ target }: { readonly target: EventTarget }): string | undefined {
  // The press lands on the rectangle or a text inside the group, so the id is looked for upwards.
  // Bare ground gives undefined.
  return (target as Element).closest<SVGElement>("[data-thing]")?.dataset.thing;
}
