import { LineButton, moveFocus } from "@marlevo/kit";
import { type MouseEvent, memo, useLayoutEffect, useRef } from "react";
import { useNeighbour } from "./useNeighbour";

export interface ThingListProps {
  readonly things: readonly { readonly id: string; readonly name: string }[];
  readonly chosenId: string | null;
  readonly onChoose: (id: string) => void;
}

/** All that stands on a board by name, one stop for the Tab key. The chosen one is always among the rows in sight. */
export function ThingList({ things, chosenId, onChoose }: ThingListProps) {
  const list = useRef<HTMLUListElement>(null);
  const chosenPlace = things.findIndex(({ id }) => id === chosenId);
  useNeighbour(list, chosenPlace, things.length);
  useLayoutEffect(() => {
    const row = chosenId && list.current?.querySelector<HTMLElement>("[aria-current]");
    if (!list.current || !row) return;
    // Not `scrollIntoView`: it would move the panel too.
    const top = row.offsetTop - list.current.offsetTop;
    const { scrollTop, clientHeight } = list.current;
    list.current.scrollTop = Math.min(top, Math.max(scrollTop, top + row.offsetHeight - clientHeight));
  }, [chosenId]);
  const stopId = things[Math.max(0, chosenPlace)]?.id;
  function onClick({ target }: MouseEvent): void {
    const id = (target as Element).closest<HTMLElement>("[data-id]")?.dataset.id;
    if (id !== undefined) onChoose(id);
  }
  return (
    <ul ref={list} className="mlv-things" onKeyDown={moveFocus} onClick={onClick}>
      {things.map(({ id, name }) => (
        <Row key={id} id={id} name={name} chosen={id === chosenId} stop={id === stopId} />
      ))}
    </ul>
  );
}

interface RowProps {
  readonly id: string;
  readonly name: string;
  readonly chosen: boolean;
  /** The Tab key stops here. */
  readonly stop: boolean;
}

const Row = memo(function Row({ id, name, chosen, stop }: RowProps) {
  return (
    <li>
      <LineButton
        data-id={id}
        className="mlv-cut"
        tabIndex={stop ? 0 : -1}
        title={name}
        aria-current={chosen ? "true" : undefined}
      >
        {name}
      </LineButton>
    </li>
  );
});
