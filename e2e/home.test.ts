/*
 * Checks how the list of projects groups books into series and how it handles a book opened twice.
 * The second story runs two sessions of the app at once, each with its own folder but sharing one
 * project path. The order matters there: the laptop must open the book before the first author
 * tries again.
 */
import { mkdirSync } from "node:fs";
import { join } from "node:path";
import { onTestFinished } from "vitest";
import { sitDown } from "./author";
import { story } from "./story";

story("a book is found again in its series", async ({ author }) => {
  await author.createsProject("El bronce dormido");
  await author.clicks("Proyectos");
  await author.page.getByLabel("Serie de El bronce dormido").selectOption("Nueva serie…");
  await author.types("Las campanas de Ardemar");
  await author.presses("Enter");
  await author.sees("Renombrar");

  await author.closesAndReopensTheApp();
  await author.clicks("Proyectos");
  await author.page.getByRole("region", { name: "Serie Las campanas de Ardemar" }).waitFor();
  await author.opensProject("El bronce dormido");
  await author.sees("Guardado");
});

story("a book that was left open on the laptop can be taken over", async ({ author }) => {
  const project = await author.createsProject("El faro");
  await author.clicks("Proyectos");
  await author.sees("Proyectos recientes");

  const laptopFolder = join(author.folder, "portátil");
  mkdirSync(laptopFolder);
  const laptop = await sitDown(laptopFolder);
  // Registered right after the start, so the second app is closed even when a later step fails.
  // Until then it keeps the project open, which is what brings up the warning.
  onTestFinished(() => laptop.leaves());
  laptop.willChoose(project);
  await laptop.clicks("Abrir proyecto…");
  await laptop.sees("Guardado");

  await author.opensProject("El faro");
  await author.sees("El proyecto ya está abierto en otro lado");
  await author.clicks("No abrir");
  // Refusing must leave the author in the list, from where the same book is opened again and this
  // time taken over.
  await author.opensProject("El faro");
  await author.clicks("Abrir de todos modos");
  await author.sees("Guardado");
});
