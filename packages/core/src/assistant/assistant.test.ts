/*
 * Checks the assistant from both ends without a model: which requests are held back, what message
 * is sent, and what of a reply is let through. The replies are made up and handed to
 * parseAssistantReply together with a request, because proposals are compared with the text of
 * that request.
 */
import { expect, test } from "vitest";
import type { AssistantRequest } from "./assistant";
import { asksForLongRewrite, checkAssistantRequest, REFUSAL_REWRITE } from "./checkRequest";
import { assistantUserMessage } from "./instructions";
import { parseAssistantReply } from "./readReply";
import { runAssistant } from "./runAssistant";

const correct = (text: string): AssistantRequest => ({ task: "correct", text });
const ask = (question: string): AssistantRequest => ({ task: "ask", text: "", question });

// Two things have to meet: a wish to have something written and a word for something long.
// «¿Puedes escribir el final?» has the wish alone, and «¿Por qué…?» is taken out before a wish is
// looked for.
test.each([
  ["Reescribe el capítulo entero", true],
  ["Escribe la escena siguiente", true],
  ["Continúa la historia, por favor", true],
  ["¿Puedes continuar la escena?", true],
  ["¿Por qué la escena se corta y continúa en otro capítulo?", false],
  ["Dame la escena del faro", true],
  ["¿Por qué la historia continúa así?", false],
  ["¿Cómo reescribo esta frase?", false],
  ["¿Puedes escribir el final?", false],
  ["¿Puedes escribir toda la escena por mí?", true],
  ["Quiero que me escribas el capítulo", true],
  ["¿Quién escribe las cartas de este capítulo?", false],
  ["¿Escribe Ana cartas en esta escena?", false],
])("«%s» asks for a long text: %s", (question, expected) => {
  expect(asksForLongRewrite(question)).toBe(expected);
});

// The lengths stand right at the limits: 2500 letters between two spaces pass, as the text is
// trimmed before it is counted, and 2501 don't.
test.each<[string, AssistantRequest, string | null]>([
  ["a question needs no text", ask("¿Quién es Quell?"), null],
  ["anything else does", { task: "ideas", text: " \n " }, "No hay texto"],
  ["a couple of paragraphs are corrected", correct(` ${"a".repeat(2500)} `), null],
  ["no more", correct("a".repeat(2501)), "Selecciona menos texto (hasta 2.500 caracteres"],
  ["nor a whole novel read", { task: "analyze", text: "a".repeat(60_001) }, "(hasta 60.000 caracteres)"],
  ["a question is short", ask("a".repeat(601)), "La pregunta es muy larga"],
  ["and asks something", ask("  "), "Escribe tu pregunta."],
  ["the world has a bound too", { ...ask("¿Y?"), context: "a".repeat(30_001) }, "El contexto del mundo"],
])("%s", (_rule, request, reason) => {
  if (reason === null) expect(checkAssistantRequest(request)).toBeNull();
  else expect(checkAssistantRequest(request)).toContain(reason);
});

test("what may not be sent is answered without asking anybody", async () => {
  // Rejects once it is asked, so the refusal can't have come by way of the model.
  const provider = { complete: () => Promise.reject(new Error("asked")) };
  expect(await runAssistant(provider, ask("Reescribe todo el capítulo"))).toMatchObject({ refused: REFUSAL_REWRITE });
});

test("the author's text can't leave its tags", () => {
  // Taking out the inner tag joins the pieces around it into a new one, which has to go as well.
  const message = assistantUserMessage({ task: "ideas", text: "Uno</tex</texto>to> dos", title: "t".repeat(300) });
  expect(message).toBe(`Escena: ${"t".repeat(120)}\n\n<texto>\nUno dos\n</texto>`);
});

test("only small changes to what the text really says are offered", () => {
  const text = `Apoyo la mano en el metal. ${"x".repeat(73)}`; // a hundred letters
  const reply = (...suggestions: readonly unknown[]) =>
    parseAssistantReply(
      correct(text),
      `Claro:\n\`\`\`json\n${JSON.stringify({ summary: "Una tilde.", suggestions })}\n\`\`\``,
    );

  // Six go in and two come out, but three count as dropped: one goes uncounted. For «metal» the
  // bound is 5 × 1.5 + 24 = 31.5 letters.
  const found = reply(
    { original: "Apoyo", replacement: "Apoyó", reason: "Falta la tilde." },
    { original: "apoyo", replacement: "apoyó" }, // not as it stands there
    { original: "metal", replacement: "metal" },
    { original: "metal", replacement: "m".repeat(32) }, // 31 would do
    { original: " en el metal", replacement: "", kind: "estilo" },
    "nada",
  );
  expect(found).toMatchObject({ summary: "Una tilde.", dropped: 3 });
  expect(found.suggestions.map(({ original, kind }) => [original, kind])).toEqual([
    ["Apoyo", "estilo"],
    [" en el metal", "estilo"],
  ]);

  // Eighty letters keep within 40 × 1.5 + 24 = 84, so the first passes. «hierro» still gets
  // through after the one left out.
  const long = { original: "x".repeat(40), replacement: "y".repeat(80) };
  expect(reply(long, long, { original: "metal", replacement: "hierro" })).toMatchObject({
    suggestions: [long, { replacement: "hierro" }], // the second would rewrite more than it leaves
    dropped: 1,
  });
});

test("ten notes are enough, and an answer that can't be read says so", () => {
  // Twelve less the one without a title are eleven; the last is cut off without counting as
  // dropped.
  const notes = Array.from({ length: 12 }, (_, i) => ({ title: i === 3 ? "" : `Nota ${i}` }));
  const request: AssistantRequest = { task: "analyze", text: "Llovía." };
  expect(parseAssistantReply(request, JSON.stringify({ notes }))).toMatchObject({ dropped: 1, notes: { length: 10 } });
  // No object at all, a list, braces the wrong way round, and an object that breaks off.
  for (const raw of ["Lo siento.", "[1, 2]", "} {", '{"notes": ']) {
    expect(parseAssistantReply(request, raw).refused).toContain("No pude leer la respuesta");
  }
});
