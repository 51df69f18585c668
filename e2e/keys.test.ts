/*
 * Builds sentences piece by piece, leaving the text by a shortcut between the pieces and coming
 * back by another. No click restores the caret, so a piece in the wrong place or lost on the way
 * breaks the final comparison. The last part does the same between the laid out page and the
 * scene.
 */
import { expect } from "vitest";
import { story } from "./story";

story("keys lead all around the project, and always back to the sentence", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types("Nadie subía ");

  await author.presses("Alt+1");
  await author.page.getByRole("heading", { name: "Personajes" }).waitFor();
  await author.presses("Alt+ArrowLeft");
  await author.types("ya ");

  await author.presses("Alt+4");
  await author.presses("Escape");
  await author.types("al ");

  await author.presses("Control+Alt+j");
  await author.types("¿Y si el faro nunca se apagó?");
  await author.presses("Control+Enter");
  // The next word must wait until the dialog is gone, or its letters could still go into the note.
  await author.page.getByRole("dialog").waitFor({ state: "detached" });
  await author.types("faro");

  await author.presses("Control+Alt+m");
  await author.sees("Aún no hay mapas.");
  await author.presses("Control+Alt+e");
  await author.types(".");
  // The pieces "Nadie subía ", "ya ", "al ", "faro" and "." add up to this one line.
  expect(await author.readsScene()).toEqual(["Nadie subía ya al faro."]);

  await author.addsScene("La noche");
  await author.types("Nadie bajó.");
  await author.page.getByRole("treeitem", { name: "La llegada" }).click();
  await author.sees("Nadie subía");
  await author.presses("Escape");
  await author.types(" Ni Inés.");
  expect(await author.readsScene()).toEqual(["Nadie subía ya al faro. Ni Inés."]);

  await author.clicks("Maquetar «Todo el Manuscrito»");
  await author.page.locator(".mlv-leaf").getByText("Nadie subía").click();
  await author.presses("Control+End");
  await author.types(" Ni");
  await author.presses("Control+Alt+e");
  // " Ni" was typed on the page and " Tomás." follows in the scene, so the scene's text box must
  // have the focus first.
  await author.page.getByRole("textbox", { name: "Texto de la escena" }).and(author.page.locator(":focus")).waitFor();
  await author.types(" Tomás.");
  expect(await author.readsScene()).toEqual(["Nadie subía ya al faro. Ni Inés. Ni Tomás."]);
});
