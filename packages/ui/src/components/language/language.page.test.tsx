/*
 * Runs the language menu, the marks' context menu and the name notice in a real browser, against
 * the shared `useLanguage` store and a writing editor opened from a fixture. Elements are found by
 * their Spanish texts, so a changed translation breaks these tests too.
 */
import { show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openWriting } from "../../editor/openWriting.fixture";
import { useLanguage } from "../../state/language";
import { ProjectContext } from "../../state/useProject";
import { currentWriteEditor, requestWriteFocus, useWriteEditor } from "../../state/writeFocus";
import { LanguageMenu } from "./LanguageMenu";
import { NameNotice } from "./NameNotice";

const text = () => page.getByRole("textbox", { name: "Texto de la escena" });
const button = (name: string) => page.getByRole("button", { name });
const UNDO = "{Control>}z{/Control}";

// The store outlives each test, so switched-off kinds and phrases would leak into the next one.
beforeEach(() => useLanguage.getState().reset());

test("the menu keeps numbers within their bounds once they are typed, and phrases however it closes", async () => {
  const root = show(<LanguageMenu />);
  await button("Revisar").click();
  const distance = page.getByLabelText("Repetidas: palabras de distancia");
  const settings = () => useLanguage.getState().settings;
  // Pairs of what is typed and what must be kept. Empty counts as 0 and so rises to 5, as 3 does;
  // 250 falls to 100.
  for (const [typed, kept] of [
    ["30", 30],
    ["", 5],
    ["3", 5],
    ["250", 100],
  ] as const) {
    await distance.fill(typed);
    // Before Enter the box must still show the number as typed, even out of bounds. An empty
    // number box has the value null.
    await expect.element(distance).toHaveValue(typed === "" ? null : Number(typed));
    await userEvent.keyboard("{Enter}");
    expect(settings().repeatWindow).toBe(kept);
    await expect.element(distance).toHaveValue(kept);
  }

  const phrases = page.getByLabelText("Mis muletillas (una por línea)");
  // The blank line goes, and the double space shrinks to one, which makes the third line a
  // duplicate of the first: one phrase remains.
  await phrases.fill("de repente\n\nde  repente");
  await userEvent.keyboard("{Escape}");
  expect(settings().customPhrases).toEqual(["de repente"]);
  await button("Revisar").click();
  await expect.element(phrases).toHaveValue("de repente");
  await phrases.fill("como si");
  // Takes the menu off the page with the caret still in the box; the phrases must be kept then
  // too.
  root.render(null);
  await expect.poll(() => settings().customPhrases).toEqual(["como si"]);
});

test("a right click offers what can be done about a mark, while its text is still the same", async () => {
  const { controller, outside, idOf } = await openWriting({ Faro: ["Corrió y corrió"] });
  // "Corrió y corrió" repeats a word, so this kind is switched off and the listed phrase "y" is
  // the mark under test.
  useLanguage.getState().setEnabled("repeated", false);
  useLanguage.getState().setPhrases(["y"]);
  requestWriteFocus();
  await controller.select(idOf("Faro"));
  const mark = page.getByTitle("Muletilla: «y»");
  await expect.element(mark).toBeVisible();
  const { left, right, top, bottom } = mark.element().getBoundingClientRect();
  // The click is aimed at the middle of the mark, since the menu is made for the text at that
  // point.
  const menu = await outside.rightClick({ x: (left + right) / 2, y: (top + bottom) / 2, isEditable: true });
  expect(menu.items).toMatchObject([
    { label: "«y» está en tu lista de muletillas", enabled: false },
    { label: "Quitar «y»", enabled: true },
    { enabled: false },
  ]);
  // The same entry is run twice. The first run removes "y"; the second finds other text in that
  // place and must change nothing.
  for (let times = 0; times < 2; times++) {
    menu.run(menu.items[1]?.id ?? "");
    await expect.element(text()).toHaveTextContent(/^Corrió corrió$/);
  }
});

test("a misspelt name is asked about once the caret has left it", async () => {
  const { controller, idOf } = await openWriting({ Faro: ["Llegó"] });
  await controller.glossary.sendTerm("Aldáren", idOf("Faro"));
  show(
    <ProjectContext value={controller}>
      <NoticeOfOpenScene />
    </ProjectContext>,
  );
  requestWriteFocus();
  await controller.select(idOf("Faro"));
  const notice = page.getByRole("status", { name: "Aviso de nombres" });

  await expect.element(text()).toHaveFocus();
  await userEvent.keyboard("{End} Aldaren");
  // The caret still touches "Aldaren", so even after this wait the name may not be asked about.
  await new Promise((resolve) => setTimeout(resolve, 800));
  await expect.element(notice).not.toBeInTheDocument();
  // The closing space moves the caret off "Aldarem". Two names are now wrong, and the notice takes
  // the one nearer to the caret.
  await userEvent.keyboard(" y Aldarem ");
  await expect.element(notice).toHaveTextContent("Escribiste «Aldarem»; en tu glosario es «Aldáren».");
  await button("Corregir").click();
  await expect.element(text()).toHaveTextContent("Llegó Aldaren y Aldáren");
  // One undo must take back the correction and nothing of what was typed before.
  await userEvent.keyboard(UNDO);
  await expect.element(text()).toHaveTextContent("Llegó Aldaren y Aldarem");

  await expect.element(notice).toHaveTextContent("«Aldarem»");
  await button("Es otra palabra").click();
  // With "Aldarem" ignored, the notice passes to the other name, which is still wrong.
  await expect.element(notice).toHaveTextContent("«Aldaren»");
  expect(currentWriteEditor()?.view.hasFocus()).toBe(true);
});

test("the name that a ficha bears is right, though the glossary has one like it", async () => {
  const { controller, idOf } = await openWriting({
    Faro: ["Vio a Belascu y a Belasca."],
    "Biblia/Brianda Belasca": [],
  });
  await controller.glossary.sendTerm("Belasco", idOf("Faro"));
  show(
    <ProjectContext value={controller}>
      <NoticeOfOpenScene />
    </ProjectContext>,
  );
  await controller.select(idOf("Faro"));
  // "Belasca" is as close to the glossary's "Belasco" as "Belascu" is, but a ficha bears it, so a
  // single mark is expected.
  await expect
    .poll(() =>
      page
        .getByTitle(/→ Belasco/)
        .elements()
        .map(({ textContent }) => textContent),
    )
    .toEqual(["Belascu"]);
});

/**
 * The editor comes from a hook, so it takes a component inside the provider to hand it to the
 * notice.
 */
function NoticeOfOpenScene() {
  return <NameNotice editor={useWriteEditor()} />;
}
