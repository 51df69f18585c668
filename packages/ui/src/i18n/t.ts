import { formatCount, formatDecimal } from "@marlevo/core";
import { es } from "./es";

export type TextValues = Readonly<Record<string, string | number>>;

/**
 * The text of a key with its placeholders filled, numbers as one writes them: "14.448", "1,5".
 * A number named count also chooses between the forms "_one" and "_other", where the text has them; any other
 * chooses inside the text, as in "{{scenes|# escena|# escenas}}".
 */
export function t(key: TextKey, values: TextValues = {}): string {
  return textAt(key, values.count).replace(PLACEHOLDER, (_, name: string, one?: string, other = "#") => {
    const value = textOf(values[name]);
    return (value === "1" && one !== undefined ? one : other).replace("#", () => value);
  });
}

function textOf(value: string | number = ""): string {
  if (typeof value === "string") return value;
  return Number.isInteger(value) ? formatCount(value) : formatDecimal(value);
}

const PLACEHOLDER = /\{\{(\w+)(?:\|([^|}]*)\|([^}]*))?\}\}/g;

/** "notice.saveFailed", or "status.words" for a text with one form for 1 and another for every other number. */
export type TextKey = WithoutForm<Leaves<typeof es>>;

type Leaves<Group> = {
  [Name in keyof Group & string]: Group[Name] extends string ? Name : `${Name}.${Leaves<Group[Name]>}`;
}[keyof Group & string];

type WithoutForm<Key extends string> = Key extends `${infer Bare}_one` | `${infer Bare}_other` ? Bare : Key;

const texts = new Map<string, string>();
collect(es, "");

function collect(group: object, prefix: string): void {
  for (const [name, value] of Object.entries(group)) {
    if (typeof value === "string") texts.set(prefix + name, value);
    else collect(value, `${prefix}${name}.`);
  }
}

function textAt(key: string, count: string | number | undefined): string {
  const form = typeof count === "number" ? texts.get(key + (count === 1 ? "_one" : "_other")) : undefined;
  return form ?? texts.get(key) ?? key;
}
