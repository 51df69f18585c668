import { type FocusEvent, type PointerEvent, useLayoutEffect, useRef } from "react";
import { useProject } from "../../state/useProject";

/**
 * For the element around all the projects, each with its `data-path`; the one to come has an empty one. A press may move
 * a project, take it away or switch off the very button; the keyboard then stays with the project, or with the one that
 * now stands in its place.
 */
export function useKeptFocus() {
  const recents = useProject((state) => state.recents);
  const notice = useProject((state) => state.notice);
  const isOff = useProject(({ busy, lockPrompt }) => busy || lockPrompt !== null);
  const page = useRef<HTMLDivElement>(null);
  const held = useRef<HeldPlace | null>(LATEST_BOOK);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a notice that is closed takes its button away too
  useLayoutEffect(() => {
    const { activeElement } = document;
    if (isOff) return; // its buttons will be there again
    if (held.current === LATEST_BOOK && recents.length === 0) return;
    if (!held.current || (activeElement !== document.body && !activeElement?.matches(OFF))) return;
    const { path, row: place, control } = held.current;
    const rows = rowsOf(page.current);
    const row = rows.find(({ dataset }) => dataset.path === path) ?? rows[Math.min(place, rows.length - 1)];
    const controls = row ? controlsOf(row) : [];
    const [nearest] = controls
      .filter((each) => !each.matches(OFF))
      .sort((a, b) => Math.abs(controls.indexOf(a) - control) - Math.abs(controls.indexOf(b) - control));
    nearest?.focus();
  }, [recents, isOff, notice]);

  return {
    ref: page,
    onFocus({ target }: FocusEvent<HTMLElement>) {
      const row = target.closest<HTMLElement>("[data-path]");
      held.current = row && {
        path: row.dataset.path ?? "",
        row: rowsOf(page.current).indexOf(row),
        control: controlsOf(row).indexOf(target),
      };
    },
    // A press beside every control lets the keyboard go on purpose.
    onPointerDown({ target }: PointerEvent<HTMLElement>) {
      if (!(target as Element).closest("button, select, input")) held.current = null;
    },
  };
}

/** A tool that has the keyboard stays enabled, and only says that it is off. */
const OFF = ":disabled, [aria-disabled]";

interface HeldPlace {
  readonly path: string;
  readonly row: number;
  readonly control: number;
}

/** Whoever comes back from a book may want it again, or the next one. */
const LATEST_BOOK: HeldPlace = { path: "the latest", row: 1, control: 0 };

function rowsOf(page: HTMLElement | null): HTMLElement[] {
  return [...(page?.querySelectorAll<HTMLElement>("[data-path]") ?? [])];
}

function controlsOf(row: HTMLElement): HTMLElement[] {
  return [...row.querySelectorAll<HTMLElement>("button:not(select *), select, input")];
}
