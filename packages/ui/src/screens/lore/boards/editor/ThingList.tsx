import { LineButton, moveFocus } from "@marlevo/kit";
import { useLayoutEffect, useRef } from "react";

export interface ThingListProps {
  readonly things: readonly { readonly id: string; readonly name: string }[];
  readonly chosenId: string | null;
  readonly onChoose: (id: string) => void;
}

/** All that stands on a board by name, one stop for the Tab key. The chosen one is always among the rows in sight. */
export function ThingList({ things, chosenId, onChoose }: ThingListProps) {
  const list = useRef<HTMLUListElement>(null);
  useLayoutEffect(() => {
    const row = chosenId && list.current?.querySelector<HTMLElement>("[aria-current]");
    if (!list.current || !row) return;
    // Not `scrollIntoView`: it would move the panel too.
    const top = row.offsetTop - list.current.offsetTop;
    const { scrollTop, clientHeight } = list.current;
    list.current.scrollTop = Math.min(top, Math.max(scrollTop, top + row.offsetHeight - clientHeight));
  }, [chosenId]);
  const stopId = things.some(({ id }) => id === chosenId) ? chosenId : things[0]?.id;
  return (
    <ul ref={list} className="mlv-things" onKeyDown={moveFocus}>
      {things.map(({ id, name }) => (
        <li key={id}>
          <LineButton
            className="mlv-cut"
            tabIndex={id === stopId ? 0 : -1}
            title={name}
            aria-current={id === chosenId ? "true" : undefined}
            onClick={() => onChoose(id)}
          >
            {name}
          </LineButton>
        </li>
      ))}
    </ul>
  );
}
