/*
 * Draws each entry of FURNITURE_KINDS as a list item: two previews with identical props, then its
 * name, looked up by a translation key ending in the kind.
 */
import { FURNITURE_KINDS } from "@marlevo/core";
import { t } from "../src/i18n/t";
import { FurniturePreview } from "../src/screens/maps/furniture/FurnitureGlyph";

/** Every piece large and at its size of use. */
export function FurnitureSheet() {
  return (
    <ul className="gallery-drawings">
      {FURNITURE_KINDS.map((kind) => (
        <li key={kind}>
          <FurniturePreview kind={kind} />
          <FurniturePreview kind={kind} />
          {t(`boards.plan.furniture.${kind}`)}
        </li>
      ))}
    </ul>
  );
}
