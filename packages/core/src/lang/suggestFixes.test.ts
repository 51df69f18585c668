import { expect, test } from "vitest";
import type { LangIssueKind } from "./langSettings";
import { suggestFixes } from "./suggestFixes";

// The issue stands between [ and ]; each fix is shown by the paragraph it leaves behind, a hint by its key.
test.each<[LangIssueKind, string, string[]]>([
  ["repeated", "Ella [Caminaba] sola.", ["Ella Andaba sola.", "Ella Avanzaba sola."]],
  ["repeated", "El [lugar].", ["repeatedNone"]],
  ["repeated", "[Volvía] a mirarlo.", ["repeatedNone"]],
  ["repeated", "Se [llamaba] Ana.", ["repeatedNone"]],
  ["adverb", "[Lentamente] salió.", ["Despacio salió.", "Con lentitud salió.", "salió."]],
  ["adverb", "Salió [cautamente].", ["adverb", "Salió."]],
  ["gerund", "Salió [persiguiendo] al perro.", ["Salió mientras perseguía al perro.", "gerund"]],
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

test.each([
  ["Caminó [luego] hacia la puerta.", "Caminó hacia la puerta."],
  ["Abrió, [luego], la puerta.", "Abrió, la puerta."],
  ["[Luego], salió.", "salió."],
  ["Entró; [luego], salió.", "Entró; salió."],
  ["Entró y, [luego], salió.", "Entró y salió."],
  ["Salió [luego], cansado.", "Salió, cansado."],
  ["Salió, [luego].", "Salió."],
  ["La puerta se abrió. [Luego]. Nada.", "La puerta se abrió. Nada."],
  ["¿[Luego] vienes?", "¿vienes?"],
  ["—Ven —dijo [luego]—. Ya.", "—Ven —dijo—. Ya."],
  ["Uno.\uFFFC[Luego] dos.", "Uno.\uFFFCdos."],
])("without its word, %s reads well", (marked, expected) => {
  expect(fixesOf("custom", marked)).toEqual([expected, "custom"]);
});

function fixesOf(kind: LangIssueKind, marked: string): string[] {
  const from = marked.indexOf("[");
  const to = marked.indexOf("]") - 1;
  const paragraph = marked.replace(/[[\]]/g, "");
  return suggestFixes({ kind, from, to }, paragraph).map((fix) => {
    if (fix.action === "hint") return fix.key;
    return paragraph.slice(0, fix.from) + (fix.action === "replace" ? fix.text : "") + paragraph.slice(fix.to);
  });
}
