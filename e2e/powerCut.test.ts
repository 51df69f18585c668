/*
 * Cuts the power, pulls the disk away or damages a file at chosen moments, and then checks what
 * the author finds again. The limit that the stories hold the app to is one second: what was typed
 * longer ago must come back, while younger words may be missing. Pauses of a second or more
 * therefore stand between typing and a disaster wherever the text has to survive whole. Files are
 * touched directly on the disk, in the folder that createsProject returns.
 */
import { readdirSync, renameSync, truncateSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { expect } from "vitest";
import { story } from "./story";

story("a power cut takes at most the last second of what the author was typing", async ({ author }) => {
  await author.createsProject("El faro");
  await author.clicks("Nueva escena");
  await author.presses("Enter");
  const typed: { readonly word: string; readonly at: number }[] = [];
  // The 25 pauses of 60 ms add up to 1.5 seconds, so the words fall on both sides of the limit.
  // Even if typing took no time, the first 9 would be owed, as 17 pauses (1020 ms) follow the
  // ninth.
  for (let n = 1; n <= 25; n++) {
    await author.types(`palabra${n} `);
    typed.push({ word: `palabra${n}`, at: Date.now() });
    await wait(60);
  }
  // Reckoned before the power goes, since the time that a restart takes would make younger words
  // look owed.
  const owed = typed.filter(({ at }) => at < Date.now() - 1000).map(({ word }) => word);
  expect(owed.length).toBeGreaterThan(5);
  await author.losesPower();

  await author.sees("Todo lo que se había guardado está intacto");
  await author.page.getByRole("treeitem", { name: "Escena nueva" }).click();
  const text = author.page.getByRole("textbox", { name: "Texto de la escena" });
  // The owed words must stand at the start, in order and without a gap. Whatever follows them is
  // left open.
  expect((await text.innerText()).split(" ").slice(0, owed.length)).toEqual(owed);
});

story(
  "after a power cut the author goes on in the middle of the sentence, even in a new project",
  async ({ author }) => {
    await author.createsProject("El faro");
    await author.addsScene("La llegada");
    await author.types("Nadie subía al faro.");
    // One step for each of the 9 characters puts the caret right behind "subía".
    for (const _ of " al faro.") await author.presses("ArrowLeft");
    await author.types(" nunca");
    await wait(1000);
    await author.losesPower();
    await author.sees("al faro.");
    // Nothing is clicked after the restart, so the word lands in the right place only if the caret
    // came back too.
    await author.types(" jamás");
    expect(await author.readsScene()).toEqual(["Nadie subía nunca jamás al faro."]);
  },
);

story("what the disk of the project refused comes back after a power cut, with its scene", async ({ author }) => {
  const project = await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types("Nadie subía");
  await wait(1000);
  renameSync(project, `${project}.fuera`); // the drive was pulled out
  await author.types(" ya al faro.");
  await author.sees("No se pudo guardar");
  await author.addsScene("La salida");
  await author.types("Inés bajó.");
  await wait(1500);
  // The folder returns before the power goes, so the next start finds the project at its old path,
  // but without the text that was refused.
  renameSync(`${project}.fuera`, project);
  await author.losesPower();

  await author.sees("Inés bajó.");
  await author.opensScene("La llegada");
  expect(await author.readsScene()).toEqual(["Nadie subía ya al faro."]);
});

story("the author hears of a damaged scene although nobody opened it", async ({ author }) => {
  const project = await author.createsProject("El faro");
  await author.clicks("Nueva escena");
  await author.presses("Enter");
  for (const words of ["Nadie subía ", "ya al faro."]) {
    await author.types(words);
    await wait(1000);
  }
  await author.clicks("Nueva escena"); // the one that the application opens with
  await author.presses("Enter");
  await author.closesTheApp();
  // Relies on file names that sort by age: the first must be the scene with the text, not the
  // empty one added after it.
  const [oldest = ""] = readdirSync(join(project, "docs")).sort();
  truncateSync(join(project, "docs", oldest), 100);
  await author.opensTheApp();
  await author.sees("Se recuperó lo que se pudo");
});
