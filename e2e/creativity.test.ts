/*
 * Drives the writing exercises, the character generator, the Pomodoro and the ambient sound as a
 * user would, through visible Spanish labels. Each story creates its own project and then checks
 * what the screen shows. Two of them restart the app halfway, one to prove that text was kept and
 * one to prove that a sound was not resumed. The Pomodoro story replaces the page's clock and
 * audio class first, so that half an hour passes at once and rings can be counted.
 */
import { expect } from "vitest";
import { story } from "./story";

story(
  "what is written against the clock is there after the window was closed in the middle of it",
  async ({ author }) => {
    await author.createsProject("El faro");
    for (const name of ["Creatividad", "Escritura libre", "Empezar"]) await author.clicks(name);
    await author.types("el horno no se apaga nunca");
    await author.closesAndReopensTheApp();
    // The pattern needs a space and a digit after "Sprint", so it finds the numbered entry and not
    // its parent "Sprints".
    for (const name of ["Investigación", "Sprints", /^Sprint \d/])
      await author.page.getByRole("treeitem", { name }).click();
    await author.sees("el horno no se apaga nunca");
  },
);

story("a character drawn by lot becomes a ficha, and its name a word of the glossary", async ({ author }) => {
  await author.createsProject("El faro");
  await author.clicks("Creatividad");
  await author.clicks("Crear personaje");
  const field = (name: string) => author.page.getByRole("textbox", { name, exact: true });
  await field("Nombre").fill("Nerea Valdivieso");
  // The secret is drawn at random, so it has to be read before the form goes away; the finished
  // ficha is compared with it later.
  const secret = await field("Secreto").inputValue();
  await author.page.getByRole("button", { name: "Crear personaje" }).last().click();
  await author.sees("Listo: «Nerea Valdivieso» ya está en Personajes.");
  await author.clicks("Verlo en Personajes");
  await author.page.getByRole("button", { name: "Abrir", exact: true }).click();
  await author.sees(secret);
  await author.clicks("Glosario (1 sin definir)");
  await author.sees("Nerea Valdivieso");
});

story("the clock rings once when a turn of work is over", async ({ author }) => {
  await author.createsProject("El faro");
  // The fake clock must be in place before the Pomodoro starts, or its timers would run on real
  // time and runFor would not move them.
  await author.page.clock.install();
  await author.page.evaluate(() => {
    const Silent = window.AudioContext;
    // Every AudioContext built from here on adds one to a counter on the body, where the test can
    // read it: missing counts as 0, so the first ring leaves "1".
    window.AudioContext = class extends Silent {
      constructor() {
        super();
        document.body.dataset.rings = String(Number(document.body.dataset.rings ?? 0) + 1);
      }
    };
  });
  await author.clicks("Pomodoro");
  await author.clicks("Empezar");
  await author.sees("Trabajo 25:00");
  await author.page.clock.runFor("26:00");
  await author.sees("Pomodoro cumplido");
  await author.clicks("Más tarde");
  // Another 26 minutes pass after the postponement; a repeated ring would turn the counter into
  // "2".
  await author.page.clock.runFor("26:00");
  expect(await author.page.evaluate(() => document.body.dataset.rings)).toBe("1");
});

story("rain goes on falling while the author works elsewhere, and stays away after a new start", async ({ author }) => {
  const sound = author.page.getByRole("button", { name: "Sonido ambiental" });
  await author.createsProject("El faro");
  await sound.click();
  await author.clicks("Poner");
  await expect.poll(() => sound.textContent()).toBe("Lluvia");
  await author.clicks("Corcho");
  await author.clicks("Escribir");
  expect(await sound.getAttribute("aria-pressed")).toBe("true");
  await author.closesAndReopensTheApp();
  await author.sees("Sonido");
});
