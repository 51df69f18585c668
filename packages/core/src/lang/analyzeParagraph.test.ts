import { expect, test } from "vitest";
import { analyzeItems } from "./analyzeItems";
import { analyzeParagraph } from "./analyzeParagraph";
import { LANG_ISSUE_KINDS, type LangIssueKind, normalizeLangSettings } from "./langSettings";

// Each paragraph with its issues: the kind, the words it covers, and its detail where that is another.
test.each<[string, string[]]>([
  ["La casa era grande. Volvió a la casa.", ["repeated casa", "repeated casa"]],
  ["Caminaba despacio; luego caminó más.", ["repeated Caminaba", "custom luego", "repeated caminó"]],
  [
    "Lentamente, Ana miraba la ventana mientras las ventanas temblaban.",
    ["adverb Lentamente", "repeated ventana", "repeated ventanas"],
  ],
  ["Brisel vio a Brisel. Y la torre, la Torre.", []], // names may come back
  ["Vera salió. Con Vera nadie reía.", []],
  ["Poco a poco, cara a cara, pase lo que pase, se cansó.", []],
  ["Había hecho cuatro, y habían hecho cuatro; algunos tenían alguno.", []],
  [
    "Sonrió felizmente, felizmente.",
    ["repeated felizmente", "adverb felizmente", "repeated felizmente", "adverb felizmente"],
  ],
  ["Un clemente no quiere que lo experimente.", []],
  ["Dijo que creía que sabía que era tarde.", ["queChain que 3", "queChain que 3", "queChain que 3"]],
  ["¿Que qué? Que no. Y que sí.", []],
  ["Corriendo llegó. Cuando salía, iba sonriendo.", ["gerund sonriendo"]],
  ["—No entiendo el comando —dijo Fernando.", []],
  ["— Hola, dijo — ya.", ["dialogue — "]],
  ["  –  Hola.", ["dialogue –  "]],
  ["—Hola. — Adiós.", []],
  ['Dijo "no".', ['quotes "', 'quotes "']],
  ["Luego, los luegos; desde luego.", ["custom Luego luego", "custom luego"]],
  [`${"a ".repeat(41)}b. ${"a ".repeat(40)}…`, [`longSentence ${"a ".repeat(41)}b 42`]],
  [" \uFFFC… ", []],
])("%s", (text, expected) => expect(issuesIn(text)).toEqual(expected));

test("words between two of one stem all count", () => {
  const apart = (words: number) => issuesIn(`ventana ${"a ".repeat(words - 1)}ventanas`, ["repeated"]).length;
  expect([apart(25), apart(26)]).toEqual([2, 0]);
});

test("each paragraph comes back under its key", () => {
  const settings = normalizeLangSettings({});
  const items = [
    { key: 7, text: "— Hola" },
    { key: 2, text: "" },
  ];
  expect(analyzeItems(items, settings)).toEqual([
    { key: 7, issues: [{ kind: "dialogue", from: 0, to: 2 }] },
    { key: 2, issues: [] },
  ]);
});

function issuesIn(text: string, kinds: readonly LangIssueKind[] = LANG_ISSUE_KINDS): string[] {
  const enabled = Object.fromEntries(LANG_ISSUE_KINDS.map((kind) => [kind, kinds.includes(kind)]));
  return analyzeParagraph(text, normalizeLangSettings({ enabled, customPhrases: ["luego"] })).map(
    ({ kind, from, to, detail }) => {
      const covered = text.slice(from, to);
      return detail === undefined || detail === covered ? `${kind} ${covered}` : `${kind} ${covered} ${detail}`;
    },
  );
}
