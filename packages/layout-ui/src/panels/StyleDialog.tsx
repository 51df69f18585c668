import type { CharacterStyle, ParagraphStyle } from "@marlevo/core";
import { Button, Checkbox, closeOnEscape, rememberFocus, startDrag, Tabs } from "@marlevo/kit";
import { resolveCharacterStyle, resolveStyle } from "@marlevo/layout-engine";
import {
  type KeyboardEvent,
  type PointerEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useId,
  useMemo,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import type { FontChoice } from "./fontChoices";
import "./StyleDialog.css";
import { StyleContext } from "./StyleFields";
import type { StyleDraft, StyleKind, StyleValues } from "./styleDraft";
import type { StyleLabels } from "./styleLabels";
import { STYLE_PAGES } from "./stylePages";

export interface StyleDialogProps {
  readonly kind: StyleKind;
  readonly style: ParagraphStyle | CharacterStyle;
  /** The stored styles of its kind. */
  readonly all: readonly (ParagraphStyle | CharacterStyle)[];
  readonly labels: StyleLabels;
  readonly fonts: readonly FontChoice[];
  readonly onPreviewFonts?: ((families: readonly string[]) => void) | undefined;
  readonly onSave: (draft: StyleDraft) => void;
  readonly onCancel: () => void;
  /** Told what the pages are to show meanwhile: the draft of a paragraph style, or null for the stored styles. */
  readonly onPreview: (draft: ParagraphStyle | null) => void;
}

/** A style of the book, in a window beside the pages. Nothing is stored before the author accepts it. */
export function StyleDialog({ kind, style, all, labels, fonts, onPreviewFonts, ...told }: StyleDialogProps) {
  const [draft, change] = useState<StyleDraft>(style);
  const [page, setPage] = useState<string>("catGeneral");
  const [isPreviewed, setIsPreviewed] = useState(false);
  const id = useId();
  const box = useFocusInside();
  const { place, ...grip } = usePlace(box);
  usePreview(isPreviewed ? draft : null, told.onPreview);

  const bases = useMemo(() => all.filter((other) => other.id !== draft.id), [all, draft.id]);
  const inherited = useMemo((): StyleValues => {
    const resolve = kind === "paragraph" ? resolveStyle : resolveCharacterStyle;
    return resolve(bases, draft.basedOn ?? "") ?? {};
  }, [kind, bases, draft.basedOn]);
  const pages = STYLE_PAGES[kind];
  const current = pages.find(({ title }) => title === page);

  return createPortal(
    <div
      ref={box}
      role="dialog"
      aria-labelledby={id}
      className="mlv-style-dialog"
      data-kind={kind}
      style={place}
      onKeyDown={closeOnEscape(told.onCancel)}
    >
      <h2 id={id} className="mlv-title mlv-title--dialog mlv-style-dialog__title">
        <button type="button" {...grip}>
          {kind === "paragraph" ? labels.dialogParagraph : labels.dialogCharacter}
        </button>
      </h2>
      <Tabs
        label={labels.summary}
        aria-orientation="vertical"
        className="mlv-style-dialog__pages"
        tabs={pages.map(({ title }) => ({ value: title, text: labels[title] }))}
        value={page}
        onChange={setPage}
      >
        {current && (
          <StyleContext value={{ draft, inherited, bases, change, labels, fonts, onPreviewFonts }}>
            <h3 className="mlv-heading">{labels[current.title]}</h3>
            {current.fields}
          </StyleContext>
        )}
      </Tabs>
      <footer className="mlv-style-dialog__actions">
        {kind === "paragraph" && <Checkbox label={labels.preview} checked={isPreviewed} onChange={setIsPreviewed} />}
        <Button kind="primary" disabled={draft.name.trim() === ""} onClick={() => told.onSave(draft)}>
          {labels.ok}
        </Button>
        <Button onClick={told.onCancel}>{labels.cancel}</Button>
      </footer>
    </div>,
    document.body,
  );
}

/** The title is the grip of the window, and the arrow keys move it too. Some of it always stays in reach. */
function usePlace(box: RefObject<HTMLElement | null>) {
  const [{ left, top }, setPlace] = useState({ left: 24, top: 48 });

  /** From where it stands now. */
  function pickUp() {
    const before = box.current?.getBoundingClientRect() ?? { left, top };
    return (rightPx: number, downPx: number) => setPlace({ left: before.left + rightPx, top: before.top + downPx });
  }

  return {
    place: {
      left: `clamp(96px - var(--width), ${left}px, 100vw - 96px)`,
      top: `clamp(24px, ${top}px, 100vh - 48px)`,
    },
    onPointerDown(press: PointerEvent) {
      if (press.button !== 0) return;
      const moveBy = pickUp();
      startDrag(press, {
        onMove: ({ rightPx, downPx }) => moveBy(rightPx, downPx),
        onCancel: () => moveBy(0, 0),
      });
    },
    onKeyDown(press: KeyboardEvent) {
      const way = KEY_STEPS[press.key];
      if (!way) return;
      press.preventDefault();
      pickUp()(...way);
    },
  };
}

const KEY_STEPS: Readonly<Record<string, readonly [rightPx: number, downPx: number]>> = {
  ArrowLeft: [-40, 0],
  ArrowRight: [40, 0],
  ArrowUp: [0, -40],
  ArrowDown: [0, 40],
};

/** The name takes the keyboard first: a new style is there to be named. Closing gives it back to whoever had it. */
function useFocusInside() {
  const box = useRef<HTMLDivElement>(null);
  const [holder] = useState(rememberFocus);
  useEffect(() => {
    const name = box.current?.querySelector("input");
    name?.focus();
    name?.select();
    return () => {
      if (document.activeElement === document.body) holder.takeBack();
    };
  }, [holder]);
  return box;
}

/** The whole book is laid out for a preview. It isn't for the 1 of a 14 that is just being typed. */
const PAUSE_MS = 200;

function usePreview(draft: ParagraphStyle | null, onPreview: StyleDialogProps["onPreview"]): void {
  const tell = useEffectEvent(onPreview);
  useEffect(() => {
    const timer = setTimeout(() => tell(draft), draft ? PAUSE_MS : 0);
    return () => clearTimeout(timer);
  }, [draft]);
  useEffect(() => () => tell(null), []);
}
