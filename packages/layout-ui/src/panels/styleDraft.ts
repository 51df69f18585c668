import {
  type CharacterStyle,
  given,
  type PARAGRAPH_CHOICES,
  type PARAGRAPH_FLAGS,
  type PARAGRAPH_NUMBERS,
  type ParagraphStyle,
} from "@marlevo/core";

export type StyleKind = "paragraph" | "character";

/** A style of either kind while the author works on it. What it leaves out is inherited. */
export type StyleDraft = ParagraphStyle & CharacterStyle;
export type StyleValues = Partial<StyleDraft>;

export type FlagName = (typeof PARAGRAPH_FLAGS)[number] | "smallCaps";
export type ChoiceName = keyof typeof PARAGRAPH_CHOICES;
// Rules, a border and a shading hold fields of their own.
export type NumberName =
  | (typeof PARAGRAPH_NUMBERS)[number]
  | `${"ruleAbove" | "ruleBelow"}.${"weight" | "offset"}`
  | `border.${"weight" | "padding"}`
  | "shading.padding";
export type ColorName = "color" | "dropCapColor" | `${keyof typeof MAIN_FIELDS}.color`;
export type FieldName = keyof StyleDraft | NumberName | ColorName;

/** Without this field there is no rule, no border and no shading at all. */
const MAIN_FIELDS = { ruleAbove: "weight", ruleBelow: "weight", border: "weight", shading: "color" } as const;

export function fieldOf(style: StyleValues, name: FieldName): unknown {
  const [outer, inner] = partsOf(name);
  const value = style[outer];
  return inner ? (value as Record<string, unknown> | undefined)?.[inner] : value;
}

/** The draft with another value, or without one: then it is inherited. */
export function withField(draft: StyleDraft, name: FieldName, value: unknown): StyleDraft {
  const [outer, inner, main] = partsOf(name);
  if (!inner) return given({ ...draft, [outer]: value }) as StyleDraft;
  const group = given({ ...(draft[outer] as object), [inner]: value });
  return withField(draft, outer, main in group ? group : undefined);
}

/** Whether it says something about a rule, a border or a shading that isn't there. */
export function isOfNothing(draft: StyleDraft, name: FieldName): boolean {
  const [outer, inner, main] = partsOf(name);
  return inner !== undefined && inner !== main && draft[outer] === undefined;
}

function partsOf(name: FieldName) {
  const [outer, inner] = name.split(".") as [keyof StyleDraft, string?];
  return [outer, inner, MAIN_FIELDS[outer as keyof typeof MAIN_FIELDS] as string] as const;
}
