/*
 * Turns a paragraph or character style into one fit to be stored; saveStyle passes styles through
 * here before it puts them in the book. Each field goes through a small reader that returns a
 * usable value or undefined, and given gathers the results. Identity is handled apart, since a
 * style needs an id and a name whatever else it lacks.
 */
import {
  type CharacterStyle,
  clamp,
  cutTo,
  given,
  PARAGRAPH_CHOICES,
  PARAGRAPH_FLAGS,
  PARAGRAPH_NUMBERS,
  type ParagraphBorder,
  type ParagraphRule,
  type ParagraphShading,
  type ParagraphStyle,
  RANGES,
} from "@marlevo/core";

// A style never holds an empty, broken or impossible value: what doesn't fit is left out, and so inherited.

export function cleanParagraphStyle(style: ParagraphStyle): ParagraphStyle {
  // Unfit fields have to be absent, not undefined: resolveStyle spreads a style over its base,
  // where a key holding undefined would hide the inherited value.
  return {
    ...identityOf(style),
    ...given({
      fontFamily: family(style.fontFamily),
      ...fieldsFrom(PARAGRAPH_NUMBERS, (key) => number(style[key], key)),
      ...fieldsFrom(PARAGRAPH_FLAGS, (key) => flag(style[key])),
      align: choice(style, "align"),
      kerning: choice(style, "kerning"),
      caseMode: choice(style, "caseMode"),
      alignLast: choice(style, "alignLast"),
      justifyMethod: choice(style, "justifyMethod"),
      color: color(style.color),
      dropCapColor: color(style.dropCapColor),
      dropCapFamily: family(style.dropCapFamily),
      ruleAbove: rule(style.ruleAbove),
      ruleBelow: rule(style.ruleBelow),
      border: border(style.border),
      shading: shading(style.shading),
    }),
  };
}

export function cleanCharacterStyle(style: CharacterStyle): CharacterStyle {
  return {
    ...identityOf(style),
    ...given({
      fontFamily: family(style.fontFamily),
      fontSize: number(style.fontSize, "fontSize"),
      tracking: number(style.tracking, "tracking"),
      color: color(style.color),
      ...fieldsFrom(["bold", "italic", "underline", "smallCaps"] as const, (key) => flag(style[key])),
    }),
  };
}

function identityOf({ id, name, basedOn }: ParagraphStyle | CharacterStyle) {
  // Trimming comes before the cut, so outer spaces don't use up the 80. A blank name becomes
  // "Estilo".
  return { id, name: cutTo(name.trim(), 80) || "Estilo", ...(basedOn && { basedOn }) };
}

function fieldsFrom<Key extends string, Value>(keys: readonly Key[], read: (key: Key) => Value) {
  return Object.fromEntries(keys.map((key) => [key, read(key)])) as Record<Key, Value>;
}

function number(value: unknown, key: keyof typeof RANGES): number | undefined {
  const [least, most] = RANGES[key];
  // A number out of range moves to the nearest limit, but NaN, Infinity or a string such as "12"
  // is dropped.
  return typeof value === "number" && Number.isFinite(value) ? clamp(value, least, most) : undefined;
}

function flag(value: unknown): boolean | undefined {
  // false is kept as a value: it can switch off a base's true, while undefined inherits it.
  return typeof value === "boolean" ? value : undefined;
}

function choice<Key extends keyof typeof PARAGRAPH_CHOICES>(style: ParagraphStyle, key: Key): ParagraphStyle[Key] {
  const choices: readonly unknown[] = PARAGRAPH_CHOICES[key];
  return choices.includes(style[key]) ? style[key] : undefined;
}

function family(value: string | undefined): string | undefined {
  return cutTo(value?.trim() ?? "", 200) || undefined;
}

function color(value: string | undefined): string | undefined {
  // "#A0B1C2" becomes "#a0b1c2"; "#abc" and "red" are dropped.
  return value && /^#[0-9a-f]{6}$/i.test(value) ? value.toLowerCase() : undefined;
}

function rule(value: ParagraphRule | undefined): ParagraphRule | undefined {
  const weight = number(value?.weight, "ruleWeight");
  // Without a usable weight the whole rule goes, even if its colour and offset fit.
  if (weight === undefined) return undefined;
  return { weight, ...given({ color: color(value?.color), offset: number(value?.offset, "ruleOffset") }) };
}

function border(value: ParagraphBorder | undefined): ParagraphBorder | undefined {
  const weight = number(value?.weight, "ruleWeight");
  if (weight === undefined) return undefined;
  return { weight, ...given({ color: color(value?.color), padding: number(value?.padding, "ruleOffset") }) };
}

function shading(value: ParagraphShading | undefined): ParagraphShading | undefined {
  // Here the colour decides: without it the shading goes, while an unfit padding is dropped alone.
  const fill = color(value?.color);
  return fill ? { color: fill, ...given({ padding: number(value?.padding, "ruleOffset") }) } : undefined;
}
