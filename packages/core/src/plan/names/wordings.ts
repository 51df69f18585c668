import { lineWidth } from "../../text/lineWidth";

type Lines = readonly string[];

/** On one line, on two of about the same length, and word by word. */
export function waysToBreak(name: string): readonly Lines[] {
  const words = name.split(" ");
  if (words.length < 2) return [[name]];
  const cuts = words.slice(1).map((_, i) => [words.slice(0, i + 1).join(" "), words.slice(i + 1).join(" ")]);
  const longest = (lines: Lines) => Math.max(...lines.map(({ length }) => length));
  const even = cuts.reduce((best, cut) => (longest(cut) < longest(best) ? cut : best));
  return words.length > 2 ? [[name], even, words] : [[name], even];
}

/** "Dormit. común 4", then "Dorm. común 4", then "Dorm. com. 4": the longest words first, each cut before a vowel. */
export function shortened(name: string): readonly string[] {
  const words = name.split(" ");
  const lengthAt = (index: number) => words[index]?.length ?? 0;
  const longestFirst = [...words.keys()].filter((i) => lengthAt(i) > 5).sort((a, b) => lengthAt(b) - lengthAt(a));
  return longestFirst.flatMap((index) => {
    const word = words[index] ?? "";
    return [5, 3].flatMap((least) => {
      const start = startOf(word, least);
      if (!start) return [];
      words[index] = `${start}.`;
      return [words.join(" ")];
    });
  });
}

/** The width of the longest line, at size 1. */
export function widthOf(lines: Lines): number {
  return Math.max(...lines.map(lineWidth));
}

function startOf(word: string, least: number): string | undefined {
  const start = word.match(new RegExp(`^.{${least - 1},}?[^aeiouáéíóú](?=[aeiouáéíóú])`, "i"))?.[0];
  return start && start.length <= word.length - 3 ? start : undefined;
}
