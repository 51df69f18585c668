import { BUNDLED_FONTS } from "../fonts/bundledFonts";
import type { ProjectFont } from "../fonts/useProjectFonts";

/** In the order in which a list shows them. */
export const FONT_GROUPS = ["project", "book", "sans", "display", "system"] as const;
export type FontGroup = (typeof FONT_GROUPS)[number];

export interface FontChoice {
  readonly family: string;
  readonly group: FontGroup;
}

/** Every family once: the project's own, those that come with the application, and those that are installed. */
export function fontChoices(fonts: readonly ProjectFont[], installed: readonly string[] = []): readonly FontChoice[] {
  const choices: readonly FontChoice[] = [
    ...fonts.map(({ family }) => ({ family, group: "project" as const })),
    ...BUNDLED_FONTS,
    ...installed.map((family) => ({ family, group: "system" as const })),
  ];
  const byName = new Map(choices.toReversed().map((choice) => [choice.family.toLowerCase(), choice]));
  return choices.filter((choice) => byName.get(choice.family.toLowerCase()) === choice);
}
