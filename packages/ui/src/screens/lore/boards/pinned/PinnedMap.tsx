/*
 * Shows the picture with its pins on a stage that can be moved and zoomed, and turns presses and
 * keys into calls to the owner, who changes the data. Pins are placed in parts of the picture, 0
 * to 1 both ways, while the view counts in picture widths; so a y from the view is divided by the
 * height before it leaves. That height is known once the picture has loaded, and until then the
 * cover with the pins is hidden. A drag is shown from local state and reported at the drop.
 */
import type { MapPin } from "@marlevo/core";
import { type DrawingView, Stage, startDrag, type ViewLimits } from "@marlevo/kit";
import { type KeyboardEvent, type MouseEvent, type PointerEvent, useEffect, useRef, useState } from "react";
import { useAssetUrls } from "../../../../components/images/useAssetUrls";
import { t } from "../../../../i18n/t";
import "./PinnedMap.css";

/** The picture is one unit wide, like the places of the pins; how high it is shows once it is loaded. */
export const MAP_VIEW: ViewLimits = { whole: { x: 0, y: 0, width: 1, height: 0.75 }, minZoom: 0.5, maxZoom: 6 };

/**
 * Keeps the pin's own label beside the name to show, so that editing one does not overwrite the
 * other.
 */
export interface NamedPin extends MapPin {
  /** That of its ficha, if it has one. */
  readonly name: string;
}

interface PinnedMapProps {
  readonly name: string;
  readonly imageId: string;
  readonly pins: readonly NamedPin[];
  readonly view: DrawingView;
  readonly chosenId: string | null;
  /** The next press on the map places a pin. */
  readonly isPlacing: boolean;
  /** The pin that was just placed with the keyboard and now takes the arrows. */
  readonly moveId: string | undefined;
  /**
   * Both are parts of the picture. The last argument tells the owner where the focus should go
   * next: to the box for the name or to the pin itself.
   */
  readonly onPlace: (x: number, y: number, by: "pointer" | "keyboard") => void;
  readonly onStopPlacing: () => void;
  readonly onChoose: (id: string | null) => void;
  readonly onMove: (id: string, x: number, y: number) => void;
  readonly onRemove: (id: string) => void;
}

/**
 * With the pointer a pin is chosen as soon as it is pressed, which also begins a drag. The click
 * that follows must therefore leave the choice alone, and a pin's own click handler acts just on
 * clicks with detail 0, those made with the keyboard.
 */
export function PinnedMap(props: PinnedMapProps) {
  const { name, imageId, pins, view, chosenId, isPlacing, moveId } = props;
  const { onPlace, onStopPlacing, onChoose, onMove, onRemove } = props;
  const url = useAssetUrls(imageId ? [imageId] : []).get(imageId ?? "");
  // Height for a width of 1: a picture of 800 × 400 gives 0.5. Zero means not loaded yet.
  const [height, setHeight] = useState(0);
  // Where the pin under the pointer is shown until the drop; the stored place stays as it was.
  const [dragged, setDragged] = useState<{ readonly id: string; readonly x: number; readonly y: number }>();
  const stage = useRef<HTMLDivElement>(null);
  /** Whether the press before a second one had its use: a double click must not place another pin. */
  const isUsed = useRef(false);

  useEffect(() => {
    // The focus is still on the tool that was pressed; on the stage, Enter and Escape reach
    // onKeyDown.
    if (isPlacing) stage.current?.focus({ preventScroll: true });
  }, [isPlacing]);

  function placeAt(event: MouseEvent): void {
    const [x, y] = view.toDrawing(event);
    // Presses beside the picture place nothing. At a height of 0.5, the point (0.25, 0.25) of the
    // view becomes (0.25, 0.5) of the picture.
    if (x >= 0 && x <= 1 && y >= 0 && y <= height) onPlace(x, y / height, "pointer");
  }

  function onClick(click: MouseEvent): void {
    // The second click of a double one has detail 2 and is left to onDoubleClick.
    if (click.detail > 1) return;
    const isOnPin = pinOf(click) !== undefined;
    // Noted now, because placing ends with the first click: by the time of the double click
    // isPlacing is false and could not tell that a pin was just placed.
    isUsed.current = isOnPin || isPlacing;
    if (isPlacing && !isOnPin) placeAt(click);
    else if (!isOnPin) onChoose(null);
  }

  function onPointerDown(press: PointerEvent): void {
    const pin = press.button === 0 ? pins.find(({ id }) => id === pinOf(press)) : undefined;
    // Keeps the press from handlers further out, so that it serves the pin or the placing alone.
    if (isPlacing || pin) press.stopPropagation();
    if (!pin) return;
    onChoose(pin.id);
    // A drop without any move before it thus gives back the place the pin had.
    let to = pin;
    startDrag(press, {
      onMove({ rightPx, downPx }) {
        const { unitsPerPx } = view;
        // The distances count from the press, so they are added to the pin's first place, not to
        // the last one. With 900 pixels to the width and a height of 0.5, 90 pixels right add 0.1
        // to x, and 90 down add 0.1 / 0.5 = 0.2 to y.
        to = { ...pin, x: within01(pin.x + rightPx * unitsPerPx), y: within01(pin.y + (downPx * unitsPerPx) / height) };
        setDragged(to);
      },
      onDrop() {
        // Reported once per drag, so the owner makes one edit of it.
        onMove(pin.id, to.x, to.y);
        setDragged(undefined);
      },
      onCancel: () => setDragged(undefined),
    });
  }

  function onKeyDown(key: KeyboardEvent): void {
    if (key.ctrlKey || key.metaKey || key.altKey) return;
    // The pin that has the focus, which need not be the chosen one.
    const pin = pins.find(({ id }) => id === pinOf(key));
    const way = WAYS[key.key];
    if (pin && way) {
      const step = key.shiftKey ? 0.05 : 0.01;
      onMove(pin.id, pin.x + way[0] * step, pin.y + way[1] * step);
    } else if (pin && (key.key === "Delete" || key.key === "Backspace")) onRemove(pin.id);
    else if (isPlacing && key.key === "Escape") onStopPlacing();
    else if (isPlacing && !pin && key.key === "Enter") {
      // The middle of what is in sight, not of the picture, brought back to the edge if it lies
      // outside. With y = 0.1, 0.3 in sight and a height of 0.5 it is (0.1 + 0.15) / 0.5 = 0.5.
      const { x, y, width, height: seen } = view.box;
      onPlace(within01(x + width / 2), within01((y + seen / 2) / height), "keyboard");
    } else return;
    // Reached just by keys that were used here: arrows must not scroll the page as well, nor outer
    // handlers act on the same key.
    key.preventDefault();
    key.stopPropagation();
  }

  return (
    <Stage
      ref={stage}
      view={view}
      aria-label={name}
      className={isPlacing ? "mlv-pinned mlv-pinned--placing" : "mlv-pinned"}
      onPointerDown={onPointerDown}
      // The first press may have opened a box to write in; the second leaves the keyboard there.
      onMouseDown={(press) => press.detail > 1 && press.preventDefault()}
      onClick={onClick}
      onDoubleClick={(click) => !isUsed.current && placeAt(click)}
      onKeyDown={onKeyDown}
    >
      <div ref={view.cover} className="mlv-stage__cover" hidden={height === 0}>
        {url && (
          <img
            src={url}
            alt={name}
            draggable={false}
            onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
              // Without natural sizes 0 / 0 gives NaN, and the height assumed in MAP_VIEW is kept.
              const ratio = naturalHeight / naturalWidth || 0.75;
              view.setLimits({ ...MAP_VIEW, whole: { x: 0, y: 0, width: 1, height: ratio } });
              setHeight(ratio);
            }}
          />
        )}
        {pins.map((pin) => {
          const { x, y } = dragged?.id === pin.id ? dragged : pin;
          const label = pin.name || t("boards.map.unnamedPin");
          return (
            <button
              key={pin.id}
              type="button"
              // biome-ignore lint/a11y/noAutofocus: the author goes on with the arrows
              autoFocus={pin.id === moveId}
              data-pin={pin.id}
              className={isNearEdge(x, pin.name) ? "mlv-pin mlv-pin--at-edge" : "mlv-pin"}
              style={{ left: `${x * 100}%`, top: `${y * 100}%` }}
              aria-label={t("boards.map.pin", { label })}
              aria-pressed={pin.id === chosenId}
              onClick={(click) => click.detail === 0 && onChoose(pin.id)}
            >
              <svg viewBox="0 0 24 32" aria-hidden="true">
                <path d="M12 30.5C8 24 2.5 18.5 2.5 11.5a9.5 9.5 0 0 1 19 0c0 7-5.5 12.5-9.5 19z" />
                <circle cx="12" cy="11.5" r="3.5" />
              </svg>
              {pin.name && <span>{pin.name}</span>}
            </button>
          );
        })}
      </div>
    </Stage>
  );
}

/**
 * The places count from the top, so up is negative.
 */
const WAYS: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

function pinOf({ target }: { readonly target: EventTarget }): string | undefined {
  // The press often lands on the drawing or the name inside the button, so the search goes upwards
  // from there.
  return (target as Element).closest<HTMLElement>("[data-pin]")?.dataset.pin;
}

/** On the whole picture its name, of letters of some 8 pixels, would be cut at the right. */
function isNearEdge(x: number, name: string): boolean {
  // A name of 12 letters takes 0.02 + 0.108, so its pin counts as near the edge from about x =
  // 0.872 on.
  return x + 0.02 + name.length * 0.009 > 1;
}

function within01(part: number): number {
  return Math.min(1, Math.max(0, part));
}
