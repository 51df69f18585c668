/*
 * Loses or spoils text on purpose and brings it back, from a snapshot inside the project or from a
 * copy in another folder. The scenes are made by writes, which returns once the text is shown as
 * saved, so that a snapshot or copy taken next holds all of it. Damage is done on the disk while
 * the app is closed, and the result is read back through the editor. The paragraphs in FARO serve
 * both as input and as the expected outcome.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync, statSync, truncateSync } from "node:fs";
import { join } from "node:path";
import { expect } from "vitest";
import type { Author } from "./author";
import { story } from "./story";

const FARO = ["Nadie subía ya al faro.", "La escalera tenía ciento doce peldaños.", "Inés los contó en voz baja."];

async function writes(author: Author, title: string, paragraphs: readonly string[]): Promise<void> {
  await author.addsScene(title);
  for (const [place, text] of paragraphs.entries()) {
    // Enter goes between paragraphs and not before the first, or the scene would begin with an
    // empty one and differ from the list that it is compared with.
    if (place > 0) await author.presses("Enter");
    await author.types(text);
  }
  await author.sees("Guardado");
}

story("a scene that was rewritten goes back to how it was", async ({ author }) => {
  await author.createsProject("El faro");
  await writes(author, "Faro", FARO);
  await author.clicks("Panel de la escena");
  await author.clicks("Guardar instantánea");
  await author.sees("Instantánea");
  // The focus is still in the panel, and Control+a must select the text of the scene.
  await author.page.getByRole("textbox", { name: "Texto de la escena" }).click();
  await author.presses("Control+a");
  await author.types("Todo de nuevo.");
  await author.closesAndReopensTheApp();
  expect(await author.readsScene()).toEqual(["Todo de nuevo."]);

  await author.clicks("Panel de la escena");
  await author.clicks("Ver cambios — Instantánea");
  await author.sees("Todo de nuevo.");
  await author.clicks("Restaurar — Instantánea");
  await author.clicks("Sí, restaurar");
  await author.sees("Escena restaurada.");
  expect(await author.readsScene()).toEqual(FARO);
});

/** The folder with the copies. */
async function makesACopy(author: Author): Promise<string> {
  const copies = join(author.folder, "Otro disco");
  // Fails if the folder exists, so this can run once for each author.
  mkdirSync(copies);
  await author.clicks("Seguridad ⚠");
  author.willChoose(copies);
  await author.clicks("Elegir carpeta de copias…");
  await author.clicks("Hacer una copia ahora");
  // Waits for the copy to be finished, as callers go on to close the app or change the project.
  await author.sees("Última copia:");
  await author.clicks("Cerrar");
  return copies;
}

story("a copy brings back a scene cut in half on the disk, and one thrown away", async ({ author }) => {
  const project = await author.createsProject("El faro");
  await writes(author, "Mar", ["Olas contra la puerta."]);
  await writes(author, "Faro", FARO);
  const copies = await makesACopy(author);
  // Thrown away after the copy was made, so the copy still has the scene in its place.
  await author.page.getByRole("treeitem", { name: "Mar" }).hover();
  await author.page.getByLabel("Mover a la papelera: Mar").click();
  await author.closesTheApp();

  const [copy = ""] = readdirSync(copies).sort();
  // Kept to show at the end that recovering leaves the copy itself untouched.
  const before = filesIn(join(copies, copy));
  for (const file of readdirSync(join(project, "docs"))) {
    const path = join(project, "docs", file);
    // The file is known by a word that stands in "Faro" and not in "Mar", since its name doesn't
    // tell the title.
    if (readFileSync(path, "utf8").includes("peldaños")) truncateSync(path, statSync(path).size / 2);
  }
  // With the project's own backups gone, the text can come from nowhere but the copy.
  rmSync(join(project, ".backups"), { recursive: true });
  await author.opensTheApp();
  await author.clicks("Cerrar aviso"); // of the damaged scene

  await author.clicks("Seguridad");
  await author.clicks("Recuperar de una copia…");
  const recovery = author.page.getByRole("dialog", { name: "Recuperar desde una copia" });
  // The list is taken to run from new to old, so its last entry is the copy from before the
  // damage.
  const oldest = await recovery.getByLabel("Copia", { exact: true }).locator("option").last().getAttribute("value");
  await recovery.getByLabel("Copia", { exact: true }).selectOption(oldest);
  await recovery.getByRole("button", { name: "Faro" }).click();
  await author.sees("Al restaurar");
  await author.clicks("Restaurar esta escena");
  await author.clicks("Sí, restaurar");
  await author.sees("Listo: «Faro» restaurada.");
  await recovery.getByRole("button", { name: "Mar" }).click();
  // "Faro" still has a place in the book and is restored there, while "Mar" was thrown away and
  // comes in as a new scene.
  await author.clicks("Traer como escena nueva");
  await author.sees("Listo: quedó como escena nueva");
  expect(filesIn(join(copies, copy))).toEqual(before);
  await recovery.getByRole("button", { name: "Cerrar" }).click();
  await author.clicks("Cerrar");
  await author.opensScene("Faro");
  expect(await author.readsScene()).toEqual(FARO);
});

story("a project whose folder is gone goes on in its copy", async ({ author }) => {
  const project = await author.createsProject("El faro");
  await writes(author, "Faro", FARO);
  const copies = await makesACopy(author);
  await author.closesTheApp();
  rmSync(project, { recursive: true });
  await author.opensTheApp();
  // The names are taken to sort by age, so the last is the newest copy.
  author.willChoose(join(copies, readdirSync(copies).sort().at(-1) ?? ""));
  await author.clicks("Abrir proyecto");
  await author.opensScene("Faro");
  expect(await author.readsScene()).toEqual(FARO);
});

function filesIn(folder: string): ReadonlyMap<string, string> {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((file) => file.isFile());
  // Base64 keeps every byte distinct, whereas reading as UTF-8 would turn different invalid bytes
  // into the same character.
  return new Map(
    files.map(({ parentPath, name }) => [join(parentPath, name), readFileSync(join(parentPath, name), "base64")]),
  );
}
