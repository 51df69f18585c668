/*
 * Checks which fixes suggestFixes offers for an issue, and in what order, by comparing whole
 * lists. Each table row gives a sentence with the place in brackets; fixesOf turns the brackets
 * into offsets, applies each fix on its own to the bare sentence and returns the results as
 * strings. The first table covers the kinds other than "custom". The two after it stay with
 * "custom", whose list depends on whether removalRange finds something to cut.
 */
import { expect, test } from "vitest";
import type { LangIssueKind } from "./langSettings";
import { suggestFixes } from "./suggestFixes";

// The issue stands between [ and ]; each fix is shown by the paragraph it leaves behind, a hint by its key.
test.each<[LangIssueKind, string, string[]]>([
  ["repeated", "Ella [Caminaba] sola.", ["Ella Andaba sola."]],
  ["repeated", "El [lugar].", ["repeatedNone"]],
  ["adverb", "[Lentamente] salió.", ["adverb", "salió."]],
  ["adverb", "Salió [cautamente].", ["adverb", "Salió."]],
  [
    "adverb",
    "Salió [lentamente] de casa.",
    ["Salió despacio de casa.", "Salió con lentitud de casa.", "Salió de casa."],
  ],
  ["adverb", "Estaba [profundamente] triste.", ["adverb", "Estaba triste."]],
  ["gerund", "—Ven —dijo [sonriendo].", ["—Ven —dijo mientras sonreía.", "gerund"]],
  ["gerund", "Salió [persiguiendo] al perro.", ["gerund"]],
  ["gerund", "Subió la cuesta [corriendo].", ["gerund"]],
  ["gerund", "Ana cena [leyendo].", ["gerund"]],
  ["gerund", "Salió, [incluyendo] a todos.", ["gerund"]],
  ["gerund", "Estaba [mirando] el mar.", ["gerund"]],
  ["gerund", "Llegó [riendo] y cantando.", ["gerund"]],
  ["gerund", "Los niños salieron [gritando].", ["gerund"]],
  ["adverb", "Salió muy [lentamente].", ["Salió muy despacio.", "Salió."]],
  ["longSentence", "[Hola].", ["longSentence"]],
  ["queChain", "[que]", ["queChain"]],
  ["dialogue", "[–  ]Hola.", ["—Hola."]],
  ["quotes", 'Dijo ["]hola".', ['Dijo «hola".']],
  ["quotes", 'Dijo "hola["].', ['Dijo "hola».']],
  ["quotes", '—["]Ven".', ['—«Ven".']],
  ["quotes", 'Uno.\uFFFC["]¿Dos?"', ['Uno.\uFFFC«¿Dos?"']], // a new line
  ["quotes", '"Uno\uFFFC["], dijo.', ['"Uno\uFFFC», dijo.']], // a note at the end of what is quoted
])("%s: %s", (kind, marked, expected) => expect(fixesOf(kind, marked)).toEqual(expected));

// More than the word may go: «Entró y, luego, salió» loses both commas too, while «Entró; luego,
// salió» keeps its semicolon. Capitals are not mended, so «Luego, salió» leaves «salió».
test.each([
  ["Caminó [luego] hacia la puerta.", "Caminó hacia la puerta."],
  ["Abrió, [luego], la puerta.", "Abrió, la puerta."],
  ["[Luego], salió.", "salió."],
  ["Entró; [luego], salió.", "Entró; salió."],
  ["Entró y, [luego], salió.", "Entró y salió."],
  ["Cerró [luego] y se fue.", "Cerró y se fue."],
  ["Salió [luego], cansado.", "Salió, cansado."],
  ["Salió, [luego].", "Salió."],
  ["La puerta se abrió. [Luego]. Nada.", "La puerta se abrió. Nada."],
  ["¿[Luego] vienes?", "¿vienes?"],
  ["—Ven —dijo [luego]—. Ya.", "—Ven —dijo—. Ya."],
  ["Uno.\uFFFC[Luego] dos.", "Uno.\uFFFCdos."],
])("without its word, %s reads well", (marked, expected) => {
  // Order counts in toEqual: the removal first, the hint after it.
  expect(fixesOf("custom", marked)).toEqual([expected, "custom"]);
});

// Without a range to remove, the hint stands alone. Cutting «lentamente» here would leave «Caminó
// y sin ruido».
test.each([
  "—[Bueno] —dijo ella.",
  "—[Bueno]. Vámonos.",
  "¿[Seguro]? No sé.",
  "Caminó lenta y [pesadamente] hacia la puerta.",
  "Caminó [lentamente] y sin ruido.",
  "Era un hombre [bueno] y justo.",
  "Estoy [perfectamente].",
  "Subió más [despacio] que ayer.",
  "Con una [sonrisa] triste.",
  "Ana [suspiró] y se fue.",
])("%s: the sentence needs the word", (marked) => expect(fixesOf("custom", marked)).toEqual(["custom"]));

function fixesOf(kind: LangIssueKind, marked: string): string[] {
  const from = marked.indexOf("[");
  // One less, as the opening bracket before it goes too: in "El [lugar]." the brackets stand at 3
  // and 9, and "lugar" at 3 to 8 once they are gone. A sample can therefore hold just one pair.
  const to = marked.indexOf("]") - 1;
  const paragraph = marked.replace(/[[\]]/g, "");
  return suggestFixes({ kind, from, to }, paragraph).map((fix) => {
    // A hint has no range, so it must leave before the slicing below.
    if (fix.action === "hint") return fix.key;
    // Cuts at the range of the fix, not of the issue, since a removal may reach beyond the word.
    return paragraph.slice(0, fix.from) + (fix.action === "replace" ? fix.text : "") + paragraph.slice(fix.to);
  });
}
