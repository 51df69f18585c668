/*
 * Lists MARK_KINDS, drawing each glyph at size 88 and again at 30, followed by its translated
 * name, whose key ends in the kind.
 */
import { MARK_KINDS } from "@marlevo/core";
import { t } from "../src/i18n/t";
import { MapGlyph } from "../src/screens/maps/glyphs/MapGlyph";

/** Every mark large and at its size of use. */
export function MarkSheet() {
  return (
    <ul className="gallery-drawings">
      {MARK_KINDS.map((kind) => (
        <li key={kind}>
          <MapGlyph kind={kind} size={88} />
          <MapGlyph kind={kind} size={30} />
          {t(`boards.sketch.kinds.${kind}`)}
        </li>
      ))}
    </ul>
  );
}
