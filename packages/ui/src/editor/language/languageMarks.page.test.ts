import { newGlossaryEntry } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { useLanguage } from "../../state/language";
import { useLanguageNames } from "../../state/languageNames";
import { openScene, sceneOf } from "../openScene.fixture";
import { typeAtOnce } from "../typeAtOnce";
import type { LanguageRequest } from "./languageWorker";

const UNDO = "{Control>}z{/Control}";

beforeEach(() => {
  useLanguage.getState().reset();
  return () => vi.unstubAllGlobals();
});

test("marks come after a pause, move with their words and follow the settings, without a step to undo", async () => {
  const editor = openScene("— Hola{x}/el metal y el metal|");
  await expectMarks(editor, ["dialogue —", "dialogue  ", "repeated metal", "repeated metal"]);
  await typeAtOnce("{Home}con ");
  expect(marksOf(editor)).toEqual(["dialogue —", "dialogue  ", "repeated metal", "repeated metal"]);

  useLanguage.getState().setEnabled("repeated", false);
  useLanguage.getState().setPhrases(["con el"]);
  await expectMarks(editor, ["dialogue —", "dialogue  ", "custom con el"]);
  await userEvent.keyboard(UNDO);
  expect(sceneOf(editor)).toEqual(["— Hola{x}/|el metal y el metal"]);
  for (const kind of ["custom", "dialogue"] as const) useLanguage.getState().setEnabled(kind, false);
  await expectMarks(editor, []);
});

test("only changed paragraphs go to the worker", async () => {
  const sent = watchWorkers();
  const editor = openScene("Uno", "", "Dos|", "El metal y el metal");
  await expectMarks(editor, ["repeated metal", "repeated metal"]);
  await userEvent.keyboard(" faros y faros");
  await expectMarks(editor, ["repeated faros", "repeated faros", "repeated metal", "repeated metal"]);
  expect(sent).toEqual([["Uno", "Dos", "El metal y el metal"], ["Dos faros y faros"]]);
});

test("an answer that comes late marks neither the text written since nor the next scene", async () => {
  const { promise, resolve: letWorkersAnswer } = Promise.withResolvers<void>();
  const sent = watchWorkers(promise);
  const editor = openScene("El metal y el metal|");
  const shown = new Set<string>();
  editor.on("transaction", () => shown.add(marksOf(editor).join()));
  await expect.poll(() => sent.length).toBe(1);
  await userEvent.keyboard("{Backspace}");
  letWorkersAnswer();
  await expect.poll(() => sent.length).toBe(2);
  editor.destroy();
  await expectMarks(openScene("Un faro y un faro"), ["repeated faro", "repeated faro"]);
  expect([...shown]).toEqual([""]);
});

test.each([
  ["cannot be started", () => null],
  ["fails", () => "data:text/javascript,throw new Error('El trabajador de la prueba falla.')"],
])("the open scene gets its marks when a worker %s", async (_, addressOf) => {
  vi.stubGlobal(
    "Worker",
    class extends Worker {
      constructor(_: string | URL, options: WorkerOptions) {
        const address = addressOf();
        if (!address) throw new Error("Aquí no hay trabajadores.");
        super(address, options);
      }
    },
  );
  const editor = openScene("El metal y el metal|");
  await expectMarks(editor, ["repeated metal", "repeated metal"]);
});

test("a word that the text also has in small letters is no misspelt name", async () => {
  useLanguageNames.setState({ entries: [newGlossaryEntry("Marta")], ignored: new Set() });
  const { view } = openScene("Carta en mano, vio a Martha.", "Leyó la carta|");
  const names = () => [...view.dom.querySelectorAll(".mlv-name-issue")].map(({ textContent }) => textContent);
  await expect.poll(names).toEqual(["Martha"]);
});

test("a long text is marked where the author looks", async () => {
  const sent = watchWorkers();
  const editor = openScene(...Array.from({ length: 2000 }, (_, i) => `El metal ${i} y el metal`).with(0, "|Uno"));
  await expect.poll(() => marksOf(editor).length).toBeGreaterThan(30);
  expect(sent.flat().length).toBeLessThan(300);
  await userEvent.keyboard("{Control>}{End}{/Control}");
  const last = () => editor.view.dom.lastElementChild?.querySelectorAll(".mlv-lang").length;
  await expect.poll(last).toBe(2);
  expect(sent.flat().length).toBeLessThan(600);
});

test("a paragraph that is longer than the view is marked in sight alone", async () => {
  const editor = openScene(`|${"El metal y el metal. ".repeat(900)}`);
  await expect.poll(() => marksOf(editor).length).toBeGreaterThan(30);
  expect(marksOf(editor).length).toBeLessThan(900);
});

/** The long dash is drawn apart from the rest of its mark. */
function marksOf({ view }: Editor): readonly string[] {
  const marks = [...view.dom.querySelectorAll(".mlv-lang")];
  return marks.map(({ className, textContent }) => `${/mlv-lang--(\w+)/.exec(className)?.[1]} ${textContent}`);
}

async function expectMarks(editor: Editor, marks: readonly string[]): Promise<void> {
  await expect.poll(() => marksOf(editor)).toEqual(marks);
}

/** The texts of each request to the real workers, which may have to wait for something. */
function watchWorkers(start = Promise.resolve()): readonly (readonly string[])[] {
  const sent: string[][] = [];
  vi.stubGlobal(
    "Worker",
    class extends Worker {
      override postMessage(request: LanguageRequest): void {
        sent.push(request.items.map(({ text }) => text));
        void start.then(() => super.postMessage(request));
      }
    },
  );
  return sent;
}
