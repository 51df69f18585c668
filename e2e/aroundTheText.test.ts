import { expect } from "vitest";
import type { Author } from "./author";
import { story } from "./story";

story("a note goes wherever its words go: cut, pasted, dragged, and into a chapter of its own", async ({ author }) => {
  const { page } = author;
  const card = page.getByRole("textbox", { name: "Texto de la nota" });
  await author.createsProject("El faro");
  await author.addsScene("Todo");
  await author.types("Para Irene.\nNadie subía ya al faro.");
  await author.presses("Control+Alt+n");
  await card.waitFor();
  await author.types("¿Y Tomás?");
  await author.presses("Escape");
  await author.types("\nCapítulo 1\nFin.");

  for (const keys of ["ArrowUp", "ArrowUp", "End", "Shift+Home", "Control+x", "Control+v", "Shift+Home"]) {
    await author.presses(keys);
  }
  await author.sees("5 seleccionadas"); // The text hears of it with the next picture, and this mouse is faster.
  await dragsSelection(author, "Fin.");
  await expect.poll(author.readsScene).toEqual(["Para Irene.", "", "Capítulo 1", "Nadie subía ya al faro. Fin."]);
  expect(await page.locator(".mlv-note-marker").count()).toBe(1);

  await author.clicks("Buscar títulos");
  await author.clicks("Marcar 1 línea");
  await author.clicks("Dividir en capítulos");
  await author.sees("2 capítulos");
  await author.presses("Enter");
  await author.sees("Escena dividida en 2 capítulos");
  await author.opensScene("Todo");
  await author.clicks("Panel de la escena");
  await author.sees("No hay notas aquí.");
  await page.getByRole("combobox", { name: "Qué notas ver" }).selectOption("En todo el proyecto");
  await author.clicks("¿Y Tomás? Capítulo 1");
  await card.waitFor();
  expect(await author.readsScene()).toEqual(["Capítulo 1", "Nadie subía ya al faro. Fin."]);
});

story("the cards of a chapter are put in order, filtered and written on, by mouse and by key", async ({ author }) => {
  const { page } = author;
  const card = (title: string) => page.getByRole("article", { name: title });
  const cards = () => page.getByRole("article").evaluateAll((all) => all.map((each) => each.ariaLabel).join(" "));
  await author.createsProject("El faro");
  for (const title of ["Uno", "Dos", "Tres"]) await author.addsScene(title);
  await author.clicks("Corcho");
  await card("Tres").dragTo(card("Uno"), { targetPosition: { x: 20, y: 100 } });
  expect(await cards()).toBe("Tres Uno Dos");
  await card("Tres").focus();
  await author.presses("Alt+ArrowRight");
  await author.presses("Alt+ArrowRight");
  expect(await cards()).toBe("Uno Dos Tres");

  await author.presses("Tab");
  await author.presses("Enter");
  await author.types("Nadie enciende el faro.");
  await author.presses("Tab");
  await page.getByRole("combobox", { name: "Estado de Dos" }).selectOption("Borrador");
  await page.getByRole("searchbox").fill("FARO");
  expect(await cards()).toBe("Tres");
  await page.getByRole("searchbox").fill("");
  await page.getByRole("button", { name: "Borrador", exact: true }).click();
  expect(await cards()).toBe("Dos");

  await author.closesAndReopensTheApp();
  await author.sees("Guardado");
  expect(await author.readsOutline()).toEqual(["·Uno", "·Dos", "·Tres"]);
});

story(
  "a synopsis typed right before the window closes is there the next day, beside the text and on its card",
  async ({ author }) => {
    await author.createsProject("El faro");
    await author.addsScene("Uno");
    await author.clicks("Panel de la escena");
    await author.page.getByLabel("Sinopsis").focus();
    await author.types("Inés llega al faro.");
    await author.closesAndReopensTheApp();
    await author.clicks("Corcho");
    await author.page.getByText("Inés llega al faro.").click();
    await author.types(" Nadie la espera.");
    await author.closesAndReopensTheApp();
    await author.opensScene("Uno");
    await author.clicks("Panel de la escena");
    await expect
      .poll(() => author.page.getByLabel("Sinopsis").inputValue())
      .toBe("Inés llega al faro. Nadie la espera.");
  },
);

/** With the mouse, to the start of other words. */
async function dragsSelection({ page }: Author, to: string): Promise<void> {
  const { x, y } = await page.evaluate(() => {
    const { left, top, height } = getSelection()?.getRangeAt(0).getBoundingClientRect() ?? new DOMRect();
    return { x: left + 10, y: top + height / 2 };
  });
  const target = await page.getByText(to).boundingBox();
  if (!target) throw new Error(`«${to}» is not in sight.`);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(target.x + 30, target.y + 5, { steps: 5 });
  await page.mouse.move(target.x + 1, target.y + 5, { steps: 5 });
  await page.mouse.up();
}
