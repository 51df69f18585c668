import { ASSET_MARK, isId } from "@marlevo/core";
import { familyName } from "@marlevo/layout-engine";
import type { ProjectFont } from "../fonts/useProjectFonts";

/** Makes the project's own fonts known to a print document. Their names come from files that anyone may have made. */
export function projectFontCss(fonts: readonly ProjectFont[]): string {
  return fonts
    .filter(({ id }) => isId(id))
    .map(({ id, family, weight, italic }) => {
      const declarations = [
        `font-family: "${familyName(family)}"`,
        `font-weight: ${Math.min(Math.max(Math.round(weight), 1), 1000)}`,
        `font-style: ${italic ? "italic" : "normal"}`,
        `src: url("${ASSET_MARK}${id}")`,
      ];
      return `@font-face { ${declarations.join("; ")} }`;
    })
    .join("\n");
}
