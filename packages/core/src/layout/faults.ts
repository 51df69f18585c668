import { isFiniteNumber, isRec, isText, orAbsent, type Test } from "../record/storedValues";

/** What is wrong with a value, each fault led by the path to it. Nothing is wrong when the list is empty. */
export type Check = (value: unknown, path: string) => readonly string[];

export function must(test: Test, message: string): Check {
  return (value, path) => (test(value) ? [] : [`${path}: ${message}`]);
}

export function optional(test: Test, description: string): Check {
  return must(orAbsent(test), `debe ser ${description}`);
}

export function ifGiven(check: Check): Check {
  return (value, path) => (value === undefined ? [] : check(value, path));
}

export function both(first: Check, second: Check): Check {
  return (value, path) => [...first(value, path), ...second(value, path)];
}

/** An object whose fields pass their own checks, in this order. */
export function fields(checks: Readonly<Record<string, Check>>, description = "un objeto"): Check {
  return (value, path) =>
    isRec(value)
      ? Object.entries(checks).flatMap(([name, check]) => check(value[name], `${path}.${name}`))
      : [`${path}: debe ser ${description}`];
}

/** A list whose entries pass their check. With a message for repeated ids, each also needs an id of its own. */
export function entries(check: Check, description: string, repeated?: (id: string) => string): Check {
  return (value, path) => {
    if (!Array.isArray(value)) return [`${path}: debe ser ${description}`];
    const met = new Set<string>();
    return value.flatMap((entry: unknown, index) => {
      const faults = check(entry, `${path}[${index}]`);
      if (!repeated || !isRec(entry) || !isText(entry.id)) return faults;
      const isRepeated = met.has(entry.id);
      met.add(entry.id);
      return isRepeated ? [...faults, `${path}[${index}].id: ${repeated(entry.id)}`] : faults;
    });
  };
}

export function isFlag(value: unknown): value is boolean {
  return typeof value === "boolean";
}

export function isOneOf(choices: readonly string[]): Test {
  return (value) => isText(value) && choices.includes(value);
}

export const text = must((value) => isText(value) && value !== "", "debe ser un texto no vacío");
export const flag = must(isFlag, "debe ser verdadero o falso");

export const number = must(isFiniteNumber, "debe ser un número");
export const positive = numberThat((value) => value > 0, "debe ser mayor que 0");
export const notNegative = numberThat((value) => value >= 0, "no puede ser negativo");
export const countFrom1 = numberThat((value) => Number.isInteger(value) && value >= 1, "debe ser un entero de 1 o más");

export function atLeast(least: number): Check {
  return numberThat((value) => value >= least, `debe ser ${least} o más`);
}

function numberThat(test: (value: number) => boolean, message: string): Check {
  return (value, path) => (isFiniteNumber(value) ? must(() => test(value), message)(value, path) : number(value, path));
}
