import { foldText } from "@marlevo/core";
import { Disclosure, EmptyText, moveFocus, SearchField } from "@marlevo/kit";
import { type ReactNode, useState } from "react";
import "./Palette.css";

export interface PaletteGroup<Kind extends string> {
  readonly name: string;
  readonly kinds: readonly Kind[];
}

interface PaletteProps<Kind extends string> {
  readonly label: string;
  readonly searchLabel: string;
  /** Said when nothing is called what the author looks for. */
  readonly noneText: string;
  /** The first two are open until the author looks for something. */
  readonly groups: readonly PaletteGroup<Kind>[];
  readonly nameOf: (kind: Kind) => string;
  /** Told while the pointer rests on it. Usually its name. */
  readonly hintOf?: (kind: Kind) => string;
  readonly draw: (kind: Kind) => ReactNode;
  /** What the next press on the drawing places. */
  readonly value: Kind;
  readonly onPick: (kind: Kind) => void;
}

/** Everything that can be placed on a map, in groups that can be searched. */
export function Palette<Kind extends string>(props: PaletteProps<Kind>) {
  const { label, searchLabel, noneText, groups, nameOf, hintOf = nameOf, draw, value, onPick } = props;
  const [query, setQuery] = useState("");
  const sought = foldText(query).trim();
  const found = groups
    .map(({ name, kinds }) => ({ name, kinds: kinds.filter((kind) => foldText(nameOf(kind)).includes(sought)) }))
    .filter(({ kinds }) => kinds.length > 0);

  return (
    <fieldset aria-label={label} className="mlv-palette">
      <SearchField strip label={searchLabel} value={query} onChange={setQuery} />
      {found.length === 0 && <EmptyText>{noneText}</EmptyText>}
      {found.map(({ name, kinds }, place) => (
        <Disclosure key={`${name} ${sought !== ""}`} title={name} open={sought !== "" || place < 2}>
          <ul onKeyDown={moveFocus}>
            {kinds.map((kind) => (
              <li key={kind}>
                <button
                  type="button"
                  title={hintOf(kind)}
                  aria-pressed={kind === value}
                  tabIndex={kind === (kinds.includes(value) ? value : kinds[0]) ? 0 : -1}
                  onClick={() => onPick(kind)}
                >
                  {draw(kind)}
                  {nameOf(kind)}
                </button>
              </li>
            ))}
          </ul>
        </Disclosure>
      ))}
    </fieldset>
  );
}
