import type { GraphLink, LinkKind } from "@marlevo/core";
import { type DrawingView, Stage, startDrag } from "@marlevo/kit";
import {
  type FocusEvent,
  type KeyboardEvent,
  memo,
  type PointerEvent,
  useEffect,
  useEffectEvent,
  useId,
  useMemo,
  useRef,
} from "react";
import { t } from "../../../../i18n/t";
import "./Diagram.css";
import { boxAround, GRAPH_VIEW, linePath, NODE_H, NODE_W, type Place, shorten, wordPlace } from "./diagramShapes";

interface DiagramProps {
  readonly label: string;
  readonly view: DrawingView;
  readonly links: readonly GraphLink[];
  readonly things: readonly { readonly id: string; readonly name: string }[];
  readonly places: ReadonlyMap<string, Place>;
  readonly chosenId: string | null;
  readonly onChoose: (id: string | null) => void;
  /** Left out where the things stand by themselves. */
  readonly onMove?: ((id: string, to: Place) => void) | undefined;
}

/** The drawing of a graph. */
export function Diagram({ label, view, links, things, places, chosenId, onChoose, onMove }: DiagramProps) {
  const arrowId = useId();
  const drawing = useRef<SVGSVGElement>(null);
  const below = useRef<SVGSVGElement>(null);
  const above = useRef<SVGSVGElement>(null);
  const placeOf = (id: string) => places.get(id) ?? NOWHERE;

  // Whatever is chosen elsewhere comes into sight; what was pressed in the drawing stays under the pointer.
  const pressedId = useRef<string>(null);
  const showChosen = useEffectEvent(() => {
    if (chosenId !== null && pressedId.current !== chosenId) reveal(chosenId);
    pressedId.current = null;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when another thing is chosen
  useEffect(() => showChosen(), [chosenId]);

  function reveal(id: string): void {
    view.reveal(boxAround([placeOf(id)], 8));
  }

  // Choosing a thing leaves them as they are, and there may be thousands.
  const ties = useMemo(() => {
    const ends = ({ from, to }: GraphLink) => ({ from: places.get(from) ?? NOWHERE, to: places.get(to) ?? NOWHERE });
    return (
      <>
        {links.map((link) => (
          <Line key={link.id} id={link.id} kind={link.kind} {...ends(link)} arrowId={arrowId} />
        ))}
        {links.map((link) => link.label && <Word key={link.id} id={link.id} text={link.label} {...ends(link)} />)}
      </>
    );
  }, [links, places, arrowId]);

  function onPointerDown(press: PointerEvent): void {
    if (press.button !== 0) return;
    const id = thingOf(press);
    if (id === undefined) {
      onChoose(null);
      return;
    }
    press.stopPropagation();
    pressedId.current = id;
    onChoose(id);
    if (!onMove) return;
    const start = placeOf(id);
    let lifted: Lifted | undefined;
    let to = start;
    startDrag(press, {
      onMove({ rightPx, downPx }) {
        lifted ??= lift(id);
        to = { x: start.x + rightPx * view.unitsPerPx, y: start.y + downPx * view.unitsPerPx };
        lifted.moveTo(to);
      },
      onDrop() {
        lifted?.layDown(to);
        onMove(id, to);
      },
      onCancel: () => lifted?.layDown(start),
    });
  }

  /** Takes a thing and its links off the drawing while they are dragged, so that the hundreds of others need not be drawn again. */
  function lift(id: string): Lifted {
    const parts: Part[] = [];
    function add(mark: "thing" | "line" | "word", of: string, layer: SVGSVGElement | null, put: Part["put"]): void {
      const element = drawing.current?.querySelector<SVGElement>(`[data-${mark}="${CSS.escape(of)}"]`);
      if (!element || !layer) return;
      const copy = element.cloneNode(true) as SVGElement;
      layer.append(copy);
      element.style.opacity = "0";
      parts.push({ element, copy, put });
    }
    for (const { id: linkId, kind, from, to } of links) {
      if (from !== id && to !== id) continue;
      const ends = (at: Place) => [from === id ? at : placeOf(from), to === id ? at : placeOf(to)] as const;
      add("line", linkId, below.current, (line, at) => line.setAttribute("d", linePath(kind, ...ends(at))));
      add("word", linkId, below.current, (word, at) => place(word, wordPlace(...ends(at))));
    }
    add("thing", id, above.current, placeThing);
    return {
      moveTo(at) {
        for (const { copy, put } of parts) put(copy, at);
      },
      layDown(at) {
        for (const { element, copy, put } of parts) {
          put(element, at);
          element.style.opacity = "";
          copy.remove();
        }
      },
    };
  }

  function onKeyDown(key: KeyboardEvent): void {
    const id = thingOf(key);
    if (id === undefined || key.ctrlKey || key.metaKey || key.altKey) return;
    const way = WAYS[key.key];
    if (key.key === "Enter" || key.key === " ") onChoose(id);
    else if (way && onMove) {
      const { x, y } = placeOf(id);
      const step = key.shiftKey ? 50 : 10;
      onMove(id, { x: x + way[0] * step, y: y + way[1] * step });
    } else return;
    key.preventDefault();
  }

  function onFocus(event: FocusEvent): void {
    const id = thingOf(event);
    if (id !== undefined && event.target.matches(":focus-visible")) reveal(id);
  }

  return (
    <Stage view={view} aria-label={label} onPointerDown={onPointerDown} onKeyDown={onKeyDown} onFocus={onFocus}>
      <div ref={view.cover} className="mlv-stage__cover">
        <svg ref={below} viewBox={VIEW_BOX} aria-hidden="true" className="mlv-diagram__lifted" />
        {/* biome-ignore lint/a11y/noSvgWithoutTitle: the stage around it has the name */}
        <svg ref={drawing} viewBox={VIEW_BOX} className="mlv-diagram">
          <marker
            id={arrowId}
            viewBox="0 0 10 10"
            refX="9"
            refY="5"
            markerWidth="12"
            markerHeight="12"
            markerUnits="userSpaceOnUse"
            orient="auto"
          >
            <path d="M0 .5 10 5 0 9.5z" />
          </marker>
          {ties}
          {things.map(({ id, name }) => (
            <Thing key={id} id={id} name={name} place={placeOf(id)} chosen={id === chosenId} />
          ))}
        </svg>
        <svg ref={above} viewBox={VIEW_BOX} aria-hidden="true" className="mlv-diagram__lifted" />
      </div>
    </Stage>
  );
}

const { x, y, width, height } = GRAPH_VIEW.whole;
const VIEW_BOX = `${x} ${y} ${width} ${height}`;

const NOWHERE: Place = { x: 0, y: 0 };

const WAYS: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** What follows the pointer, while the drawing lies still. */
interface Lifted {
  readonly moveTo: (at: Place) => void;
  readonly layDown: (at: Place) => void;
}

interface Part {
  readonly element: SVGElement;
  readonly copy: SVGElement;
  /** Where it is when the dragged thing is there. */
  readonly put: (element: SVGElement, at: Place) => void;
}

function place(element: Element | null, { x, y }: Place): void {
  element?.setAttribute("x", String(x));
  element?.setAttribute("y", String(y));
}

function placeThing(thing: SVGElement, at: Place): void {
  place(thing.querySelector("rect"), boxPlace(at));
  place(thing.querySelector("text"), namePlace(at));
}

function thingOf({ target }: { readonly target: EventTarget }): string | undefined {
  return (target as Element).closest<SVGElement>("[data-thing]")?.dataset.thing;
}

interface Ends {
  readonly id: string;
  readonly from: Place;
  readonly to: Place;
}

interface LineProps extends Ends {
  readonly kind: LinkKind;
  readonly arrowId: string;
}

const Line = memo(function Line({ id, kind, from, to, arrowId }: LineProps) {
  const head = kind === "cause" ? `url(#${arrowId})` : undefined;
  return <path data-line={id} className={`mlv-bond mlv-bond--${kind}`} d={linePath(kind, from, to)} markerEnd={head} />;
});

const Word = memo(function Word({ id, text, from, to }: Ends & { readonly text: string }) {
  return (
    <text data-word={id} className="mlv-bond-word" {...wordPlace(from, to)}>
      {text}
    </text>
  );
});

interface ThingProps {
  readonly id: string;
  readonly name: string;
  readonly place: Place;
  readonly chosen: boolean;
}

const Thing = memo(function Thing({ id, name, place, chosen }: ThingProps) {
  const shown = shorten(name);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a drawing has no buttons of its own
    <g
      role="button"
      tabIndex={0}
      data-thing={id}
      aria-label={t("boards.graph.node", { label: name })}
      aria-pressed={chosen}
      className="mlv-thing"
    >
      {shown !== name && <title>{name}</title>}
      <rect {...boxPlace(place)} width={NODE_W} height={NODE_H} rx="4" />
      <text {...namePlace(place)}>{shown}</text>
    </g>
  );
});

// Not by a transform: the engine would keep a layer for each of hundreds of things, and sort them at every frame of a drag.
const boxPlace = ({ x, y }: Place): Place => ({ x: x - NODE_W / 2, y: y - NODE_H / 2 });
const namePlace = ({ x, y }: Place): Place => ({ x, y: y + 5 });
