/*
 * Checks that the written style sheet agrees with the token module and that the listed pairs of
 * text and ground have enough contrast in every theme. For each pair the colours are looked up in
 * the theme, laid over one another where they are translucent, and turned into luminances whose
 * ratio is compared with 4.5. The failing pairs are collected, so that a failure names all of them
 * at once.
 */
import { expect, test } from "vitest";
import { THEME_NAMES, type ThemeName, type TokenName, themeTokens, tokens, tokensCss } from "./tokens";

test("the style sheet holds the tokens of the module", async () => {
  await expect(tokensCss()).toMatchFileSnapshot("./tokens.css");
});

/** Text, the ground it stands on, and what that ground is laid over where it lets it shine through. */
const READ: readonly (readonly [TokenName, TokenName, TokenName?])[] = [
  ["text", "paper"],
  ["text", "selected"],
  ["text-soft", "paper"],
  ["text-soft", "panel"],
  ["text-soft", "selected"],
  ["text-muted", "paper"],
  ["text-muted", "panel"],
  ["text-muted", "surface"],
  ["accent", "paper"],
  ["accent", "panel"],
  ["accent", "selected"],
  ["on-accent", "accent"],
  ["spelling-ink", "paper"],
  ["spelling-ink", "panel"],
  ["spelling-ink", "spelling-bg", "paper"],
  ["repeated-ink", "repeated-bg", "paper"],
  ["text", "mark-yellow", "surface"],
  ["text", "mark-green", "surface"],
  ["text", "mark-blue", "surface"],
  ["text", "mark-pink", "surface"],
  ["text", "hover", "surface"],
];

test.each(THEME_NAMES)("every text of the theme %s can be read", (theme) => {
  const hard = READ.filter(([ink, ground, under = "paper"]) => contrast(theme, ink, ground, under) < 4.5);
  expect(hard).toEqual([]);
});

type Rgb = readonly [red: number, green: number, blue: number];

/**
 * The ink is painted over the finished ground, since it could be translucent too. Sorting by
 * brightness makes the ratio work for light text on dark as well; it runs from 1 for equal colours
 * to 1.05 / 0.05 = 21 for black and white.
 */
function contrast(theme: ThemeName, ink: TokenName, ground: TokenName, under: TokenName): number {
  const behind = paint(colorOf(theme, ground), paint(colorOf(theme, under)));
  const lights = [luminance(behind), luminance(paint(colorOf(theme, ink), behind))];
  return (Math.max(...lights) + 0.05) / (Math.min(...lights) + 0.05);
}

/**
 * A token the theme leaves alone keeps its paper value, as accent does in porcelain.
 */
function colorOf(theme: ThemeName, name: TokenName): string {
  return (theme === "paper" ? undefined : themeTokens[theme][name]) ?? tokens[name];
}

/** The colour that shows when a colour, perhaps a translucent one, is laid over another. */
function paint(color: string, below: Rgb = [255, 255, 255]): Rgb {
  // Reads lower-case hex with two digits a channel, or rgb() with whole numbers and a percentage;
  // a decimal point would split a number in two. "rgb(179 64 47 / 10%)" gives 179, 64, 47 and 10,
  // and its red over a red of 247 becomes 247 - 6.8 = 240.2.
  const [red = 0, green = 0, blue = 0, percent = 100] = color.startsWith("#")
    ? (color.match(/[0-9a-f]{2}/g) ?? []).map((part) => Number.parseInt(part, 16))
    : (color.match(/\d+/g) ?? []).map(Number);
  const over = (value: number, under: number) => under + ((value - under) * percent) / 100;
  return [over(red, below[0]), over(green, below[1]), over(blue, below[2])];
}

/** Relative luminance as the web accessibility guidelines define it. */
function luminance([red, green, blue]: Rgb): number {
  return 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue);
}

/**
 * Takes a channel from 0 to 255 back to linear light from 0 to 1, since the weights above hold for
 * light and not for the stored values.
 */
function linear(value: number): number {
  const share = value / 255;
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
}
