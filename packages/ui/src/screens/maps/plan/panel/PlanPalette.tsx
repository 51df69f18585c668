import {
  FURNITURE_FAMILIES,
  FURNITURE_FAMILY_ORDER,
  FURNITURE_SIZE,
  type FurnitureKind,
  foldText,
} from "@marlevo/core";
import { Disclosure, EmptyText, moveFocus, SearchField } from "@marlevo/kit";
import { memo, useState } from "react";
import { t } from "../../../../i18n/t";
import { FurniturePreview } from "../../furniture/FurnitureGlyph";
import "./PlanPalette.css";

interface PlanPaletteProps {
  /** What the next press places. */
  readonly value: FurnitureKind;
  readonly onPick: (kind: FurnitureKind) => void;
}

/** Everything that can be put into a house, by the room where one finds it. */
export const PlanPalette = memo(function PlanPalette({ value, onPick }: PlanPaletteProps) {
  const [query, setQuery] = useState("");
  const sought = foldText(query).trim();
  const families = FURNITURE_FAMILY_ORDER.map((family) => ({
    family,
    kinds: FURNITURE_FAMILIES[family].filter((kind) => foldText(nameOf(kind)).includes(sought)),
  })).filter(({ kinds }) => kinds.length > 0);

  return (
    <fieldset aria-label={t("boards.plan.palette")} className="mlv-palette">
      <SearchField strip label={t("boards.plan.paletteSearch")} value={query} onChange={setQuery} />
      {families.length === 0 && <EmptyText>{t("boards.plan.paletteNone")}</EmptyText>}
      {families.map(({ family, kinds }) => (
        <Disclosure
          key={`${family} ${sought !== ""}`}
          title={t(`boards.plan.families.${family}`)}
          open={sought !== "" || FURNITURE_FAMILY_ORDER.indexOf(family) < 2}
        >
          <ul onKeyDown={moveFocus}>
            {kinds.map((kind) => (
              <li key={kind}>
                <button
                  type="button"
                  aria-label={nameOf(kind)}
                  aria-pressed={kind === value}
                  tabIndex={kind === (kinds.includes(value) ? value : kinds[0]) ? 0 : -1}
                  title={`${nameOf(kind)} · ${FURNITURE_SIZE[kind].join(" × ")} m`}
                  onClick={() => onPick(kind)}
                >
                  <FurniturePreview kind={kind} />
                  {nameOf(kind)}
                </button>
              </li>
            ))}
          </ul>
        </Disclosure>
      ))}
    </fieldset>
  );
});

function nameOf(kind: FurnitureKind): string {
  return t(`boards.plan.furniture.${kind}`);
}
