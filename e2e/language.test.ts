/*
 * Checks two kinds of underlining in the text by the tooltip each one carries. The first story
 * also replaces the marked word and takes the change back, and the second adds a phrase to the
 * author's own list after the text was written.
 */
import { expect } from "vitest";
import { story } from "./story";

story("a word repeated too soon is underlined, and a right click offers another one", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types("Miró el faro. Luego miró el mar.");
  // Takes the last mark, the second "miró"; the capitalised one at the start must stay untouched.
  await author.page.getByTitle("Palabra repetida cerca: «miró»").last().click({ button: "right" });
  await author.chooses("Cambiar por «observó»");
  await expect.poll(() => author.readsScene()).toEqual(["Miró el faro. Luego observó el mar."]);
  // A single undo has to bring back the whole word.
  await author.presses("Control+z");
  expect(await author.readsScene()).toEqual(["Miró el faro. Luego miró el mar."]);
});

story("the author's own pet phrases are underlined from the moment they are written down", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types("De repente, se apagó la luz.");
  await author.clicks("Revisar");
  await author.page.getByLabel("Mis muletillas").last().fill("de repente");
  await author.presses("Escape");
  await author.page.getByTitle("Muletilla: «de repente»").waitFor();
});
