/*
 * Tests publishing a novel through its dialog in a real browser, found by the Spanish labels an
 * author sees. openShowcase sets up the novel with a mocked publish call, opens the dialog and
 * waits for its form; a test then works on the page and checks what the mock received. Between
 * them they cover the order and text of the chapters, the question asked before another account's
 * book is published, and a scene that cannot be read.
 */
import type { MiradelaPublishInput, MiradelaWorkState } from "@marlevo/core";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { showCloudNovel } from "../cloud/showCloudNovel.fixture";

/**
 * A locator searches the page when it is used, so it can be made before the dialog is open.
 */
const showcase = page.getByRole("dialog", { name: "La Miradela y permisos de lectura" });
const inShowcase = (name: string) => showcase.getByRole("button", { name });

async function openShowcase() {
  // Echoes the input as a published work. The chapter ids have to come back too, since workFormOf
  // ticks the scenes named in publishedChapterIds.
  const miradelaPublish = vi.fn(
    async (input: MiradelaPublishInput) =>
      ({
        ...input,
        published: true,
        publishedChapterIds: input.chapters.map(({ id }) => id),
        readers: [],
        pulse: [],
      }) as unknown as MiradelaWorkState,
  );
  // The null state stands for a work not yet published, so the form begins with its defaults. The
  // blank paragraph in Faro is there to be dropped: its chapter must hold "uno" and "dos" alone.
  const novel = await showCloudNovel(
    { miradelaLoadState: async () => null, miradelaPublish },
    { "I/Faro": ["uno", " ", "dos"], "I/Mar": ["tres"], "Biblia/Ana": ["alta"] },
  );
  await page.getByRole("button", { name: "Miradela" }).click();
  // Waiting for the title keeps a test from acting before the form is filled.
  await expect.element(showcase.getByRole("textbox", { name: "Título visible" })).toHaveValue("El faro");
  return { ...novel, miradelaPublish };
}

test("chapters go out in the order of the book and as they stand now, also one that was just typed or never begun", async () => {
  const { controller, idOf, type, miradelaPublish } = await openShowcase();
  // Mar has to be open before the typing, which replaces its "tres"; the second chapter is
  // expected with the new text.
  await controller.select(idOf("Mar"));
  type("tres y cuatro");
  // Nothing is ever written in this scene, so its chapter must carry the notice for an empty scene
  // as its one paragraph.
  await controller.addNode("text", idOf("I"));
  await inShowcase("Ninguno").click();
  await inShowcase("Publicar en La Miradela").click();
  await expect.element(showcase.getByRole("alert")).toHaveTextContent("Seleccioná al menos una escena");
  // Ticking from last to first leaves the chosen ids in the order 3, 2, 1. The chapters expected
  // below run 1, 2, 3, which shows that the book decides and not the ticks.
  for (const name of [/^3\./, /^2\./, /^1\./]) await showcase.getByRole("checkbox", { name }).click();
  await inShowcase("Publicar en La Miradela").click();
  await expect
    .element(showcase.getByRole("status"))
    .toHaveTextContent("¡Convocatoria Beta publicada en La Miradela (3 ");
  expect(miradelaPublish.mock.lastCall?.[0]).toMatchObject({
    authorName: "Ana",
    sampleParagraphs: ["uno", "dos"],
    chapters: [
      { order: 1, title: "Faro", paragraphs: ["uno", "dos"] },
      { order: 2, title: "Mar", paragraphs: ["tres y cuatro"] },
      { order: 3, paragraphs: ["(Escena en preparación)"] },
    ],
  });
});

test("a book that syncs with another account is published under this one only when the author says so", async () => {
  const { becomes, miradelaPublish } = await openShowcase();
  becomes({ isOfOtherAccount: true, projectSyncEnabled: false });
  // The first press may only bring up the question, so cancelling has to leave the mock uncalled.
  await inShowcase("Publicar en La Miradela").click();
  await inShowcase("Cancelar").click();
  expect(miradelaPublish).not.toHaveBeenCalled();
  await inShowcase("Publicar en La Miradela").click();
  await inShowcase("Sí, publicar con esta cuenta").click();
  await expect.element(inShowcase("Actualizar en La Miradela")).toBeVisible();
  await inShowcase("Actualizar en La Miradela").click(); // it is this account's now
  // One call is the confirmed publishing and the other this update, which went through without a
  // second question. It is polled because the call need not have happened when the click returns.
  await expect.poll(() => miradelaPublish.mock.calls.length).toBe(2);
});

test("a scene that cannot be read keeps the book back; what was typed outlasts that and every sync", async () => {
  const { outside, becomes, miradelaPublish } = await openShowcase();
  await showcase.getByRole("textbox", { name: "Sinopsis para la ficha" }).fill("Un faro sin farero.");
  // The cloud status changes while the form holds typed text, which must not fill the form anew
  // and lose the synopsis.
  becomes({ sync: { state: "syncing" } });
  // Reading a document fails from here until mend() is called. Faro comes first in the book, so it
  // is the scene named in the alert.
  const mend = outside.failing("loadDocument", "Disco dañado");
  await inShowcase("Publicar en La Miradela").click();
  await expect
    .element(showcase.getByRole("alert"))
    .toHaveTextContent("No se pudo leer «Faro», así que no se publicó nada");
  expect(miradelaPublish).not.toHaveBeenCalled();
  mend();
  await inShowcase("Publicar en La Miradela").click();
  await expect.element(inShowcase("Actualizar en La Miradela")).toBeVisible();
  expect(miradelaPublish.mock.lastCall?.[0].synopsis).toBe("Un faro sin farero.");
});
