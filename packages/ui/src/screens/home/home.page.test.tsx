/*
 * Drives the home screen in a real browser against a host in memory, mostly by keyboard. openHome
 * fills the host from a short text, draws the whole app and returns the outside handle, through
 * which a test reads the calls made, holds one back or acts as another device. Beside the result
 * of each action, most tests check where the keyboard is afterwards, since moved, replaced and
 * disabled elements easily lose it.
 */
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { App } from "../../App";
import { createMemoryHost } from "../../host/memoryHost";

/**
 * A name given as a string also matches a part of the accessible name, so the tests pass whole
 * labels or anchored patterns.
 */
const button = (name: string) => page.getByRole("button", { name });
/**
 * Its being visible is the sign that a project has opened.
 */
const project = () => page.getByRole("navigation", { name: "Modos de trabajo" });

/** "Saga: Alba, Bruma | Corzo" is a series with two books, and a loose one. */
async function openHome(books: string) {
  const host = createMemoryHost();
  // The text is cut at the bar and then at the colon: the series part "Saga: Alba, Bruma" gives
  // the name "Saga" and the members "Alba, Bruma". A part that is left out falls back to an empty
  // text, and the filters below drop the one empty piece that split makes of it.
  const [series = "", loose = ""] = books.split(" | ");
  const [name = "", members = ""] = series.split(": ");
  for (const title of loose.split(", ").filter(Boolean)) await host.outside.addNovel(title);
  // A member is added like a loose book and gets its series in a second call, which needs what
  // addNovel returned. Each call is awaited, so the host is complete before the app is drawn.
  for (const title of members.split(", ").filter(Boolean)) {
    await host.setProjectSeries(await host.outside.addNovel(title), name);
  }
  show(<App host={host} />);
  await expect.element(page.getByRole("heading", { name: "Tindra Dideviv" })).toBeVisible();
  return host.outside;
}

function titlesIn(series: string): string[] {
  // Throws while there is no such section, so a series that is still to appear has to be read
  // inside expect.poll, which tries again.
  const section = page.getByRole("region", { name: `Serie ${series}` }).element();
  // In a row only the title is bold, so this gives the titles in the order of the page.
  return [...section.querySelectorAll("b")].map((title) => title.textContent);
}

test("a first book needs a title, and then opens", async () => {
  const { callsOf } = await openHome("");
  await expect.element(page.getByRole("textbox", { name: "Título del proyecto" })).toHaveFocus();
  // A title of spaces alone must raise the alert without reaching the host.
  await userEvent.keyboard("  {Enter}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("Elegir carpeta y crear");
  expect(callsOf("createProject")).toEqual([]);
  await userEvent.keyboard("La saga de los faros {Enter}");
  await expect.element(project()).toBeVisible();
  expect(callsOf("createProject")).toEqual([["La saga de los faros"]]);
});

test("the keyboard is still there when a dialog was cancelled", async () => {
  const outside = await openHome("");
  // Holds the dialog open until release is called, which gives time to see the button disabled.
  const release = outside.holding("openProjectDialog");
  button("Abrir proyecto…").element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(button("Abrir proyecto…")).toBeDisabled();
  // The keyboard has to be really lost first; otherwise the last check would also pass if it had
  // never left the button.
  await expect.poll(() => document.activeElement).toBe(document.body);
  release();
  await expect.element(button("Abrir proyecto…")).toHaveFocus();
});

test("a series takes its new name, but not after Escape, and the keyboard stays with it", async () => {
  await openHome("Saga: Alba, Bruma | Corzo");
  await button("Renombrar la serie Saga").click();
  await userEvent.keyboard("Otra{Escape}");
  await expect.element(button("Renombrar la serie Saga")).toHaveFocus();
  await userEvent.keyboard("{Enter}Los faros{Enter}");
  await expect.element(button("Renombrar la serie Los faros")).toHaveFocus();
  expect(titlesIn("Los faros")).toEqual(["Alba", "Bruma"]);
  // Tab saves like Enter but moves on, and the rename button must not take the keyboard back from
  // the first book.
  await userEvent.keyboard("{Enter}Los mares{Tab}");
  await expect.element(button("Renombrar la serie Los mares")).toBeVisible();
  // Anchored, because the labels of the other buttons in the row hold "Alba" too.
  await expect.element(page.getByRole("button", { name: /^Alba/ })).toHaveFocus();
});

test("books move in their series and from one to another, and the keyboard goes with them", async () => {
  await openHome("Saga: Alba, Bruma, Corzo | Duna");
  button("Bajar Alba en la serie").element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => titlesIn("Saga")).toEqual(["Bruma", "Alba", "Corzo"]);
  await expect.element(button("Bajar Alba en la serie")).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => titlesIn("Saga")).toEqual(["Bruma", "Corzo", "Alba"]);
  // By the rule in useKeptFocus, the buttons for up and duplicate are both one step from the
  // disabled one, and the stable sort keeps the earlier, up.
  await expect.element(button("Subir Alba en la serie")).toHaveFocus(); // there is no further down

  await page.getByRole("combobox", { name: "Serie de Duna" }).selectOptions("Nueva serie…");
  // No click is needed, as the name field takes the keyboard when it appears.
  await userEvent.keyboard("  Las   dunas {Enter}");
  await expect.poll(() => titlesIn("Las dunas")).toEqual(["Duna"]);
  await expect.element(page.getByRole("combobox", { name: "Serie de Duna" })).toHaveFocus();
});

test("a copy stands beside its book, and the keyboard stays on the button", async () => {
  const outside = await openHome(" | Corzo");
  const release = outside.holding("duplicateProject");
  button("Duplicar «Corzo»").element().focus();
  await userEvent.keyboard("{Enter}");
  // Duplicating makes the whole screen busy, so another button shows that the call is under way.
  await expect.element(button("Abrir proyecto…")).toBeDisabled();
  release();
  await expect.element(page.getByRole("status")).toHaveTextContent("Se creó «Corzo (copia)»");
  await expect.element(button("Duplicar «Corzo»")).toHaveFocus();
});

test("an archived book leaves the list and comes back from below", async () => {
  await openHome("Saga: Alba | Corzo");
  await button("Archivar «Corzo»").click();
  // The duplicate button marks an active row; an archived one offers only to restore.
  await expect.element(button("Duplicar «Corzo»")).not.toBeInTheDocument();
  await button("Archivados (1)").click();
  await button("Desarchivar «Corzo»").click();
  await expect.element(button("Duplicar «Corzo»")).toBeVisible();
});

test("a book that is open elsewhere is only taken over when the author says so", async () => {
  const { otherDevice } = await openHome(" | Corzo");
  await otherDevice("/libros/Corzo.marlevo").open();
  const prompt = page.getByRole("alertdialog", { name: "El proyecto ya está abierto en otro lado" });
  // Exact, because the path under the title holds the name as well.
  const book = page.getByText("Corzo", { exact: true });

  await book.click();
  await expect.element(prompt).toHaveTextContent("Portátil de Ana");
  // The keyboard starts on the answer that changes nothing, and Escape gives the same answer.
  await expect.element(prompt.getByRole("button", { name: "No abrir" })).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(prompt).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: /^Corzo/ })).toHaveFocus();

  // The refusal isn't remembered as consent: the same press asks again, and only the other answer
  // opens the book.
  await book.click();
  await prompt.getByRole("button", { name: "Abrir de todos modos" }).click();
  await expect.element(project()).toBeVisible();
});
