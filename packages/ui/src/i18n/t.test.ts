/*
 * Checks t on real texts: the choice of form, the writing of numbers and the filling of
 * placeholders. A last test walks through es itself for badly formed texts.
 */
import { expect, test } from "vitest";
import { es } from "./es";
import { type TextKey, type TextValues, t } from "./t";

// 0 and 1.5 take the plural. The scenes are passed as the string "1", which still chooses the
// singular inside the text.
test.each<[TextKey, TextValues, string]>([
  ["notice.recoveredWrites", { count: 1 }, "La app se cerró de forma inesperada; se recuperó 1 guardado a medias."],
  ["layoutScreen.pagesCount", { count: 0 }, "0 páginas"],
  ["import.words", { count: 1_000_000 }, "1.000.000 palabras"],
  ["status.pages", { count: 1.5, value: "1,5" }, "≈ 1,5 páginas"],
  ["compile.doneWord", { path: "a", scenes: "1", words: "1.001" }, "Word: a (1 escena, 1.001 palabras)"],
  ["home.archived", { count: 1 }, "Archivados (1)"],
])("%s chooses its form by count", (key, values, text) => expect(t(key, values)).toBe(text));

// "$&" would be expanded if the title were a plain replacement string, and "{{path}}" would turn
// into "otro" if filled text were searched again.
test.each(["A & B <C>", "Precio: $& $1", "{{path}}"])("%s is inserted as it is", (title) => {
  expect(t("home.removeNamed", { title, path: "otro" })).toBe(`Quitar «${title}» de la lista`);
});

test("every text is one line, and a text with one plural form has the other too", () => {
  const texts = new Map(textsOf(es));
  const broken = [...texts].filter(([, text]) => text.trim() !== text || text === "" || /[\n\r]/.test(text));
  const alone = [...texts.keys()].filter((key) => {
    // A key without a form is its own twin, so it is never reported.
    const twin = key.endsWith("_one") ? key.replace(/_one$/, "_other") : key.replace(/_other$/, "_one");
    return !texts.has(twin);
  });
  expect({ broken, alone }).toEqual({ broken: [], alone: [] });
});

function textsOf(group: object, prefix = ""): [string, string][] {
  return Object.entries(group).flatMap(([name, value]) =>
    typeof value === "string" ? [[prefix + name, value]] : textsOf(value, `${prefix}${name}.`),
  );
}
