/*
 * Tells stories about the life of the window and of the process behind it: opening, closing,
 * crashing, starting twice, and coming back with the same project, text and size. Each story gets
 * a fresh author with a folder of their own, so nothing carries over from one to the next. Many of
 * them look past the screen at the files in that folder, such as the project's lock or the startup
 * log, or alter them while the application runs or is closed.
 */
import { existsSync, readFileSync, renameSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect } from "vitest";
import { story } from "./story";

story("the application opens, and closes cleanly", async ({ author }) => {
  await author.sees("Tindra Dideviv");
  expect(await author.page.title()).toBe("Tindra Dideviv 0.0.1");
  await author.closesAndReopensTheApp();
  await author.sees("Tindra Dideviv");
});

story("a project is let go with the window, and opens by itself the next time", async ({ author }) => {
  const project = await author.createsProject("El faro");
  // The lock file is there exactly while the project is open: present now, gone after closing, and
  // back once the application has reopened the project by itself.
  expect(existsSync(join(project, ".lock"))).toBe(true);
  await author.closesTheApp();
  expect(existsSync(join(project, ".lock"))).toBe(false);
  await author.opensTheApp();
  await author.sees("Guardado");
  expect(existsSync(join(project, ".lock"))).toBe(true);
});

story("the window stays open while the last words cannot be saved", async ({ author }) => {
  const project = await author.createsProject("El faro");
  await author.addsScene("La llegada");
  const [docs, elsewhere] = [join(project, "docs"), join(project, "docs de verdad")];
  renameSync(docs, elsewhere);
  // An empty file now has the name of the folder, so nothing can be written inside docs until the
  // last lines of the story undo this.
  writeFileSync(docs, "");

  await author.types("Nadie subía ");
  // With runBeforeUnload Playwright lets the page object to being closed and does not wait for it
  // to go, which is what allows the window to stay.
  await author.page.close({ runBeforeUnload: true });
  await author.sees("No se pudo guardar. Tu texto sigue en pantalla");
  await author.page.locator("[contenteditable=true]").waitFor(); // an author takes longer to read than a busy computer
  await author.types("ya al faro.");
  rmSync(docs);
  renameSync(elsewhere, docs);
  // The folder is back in place, so this close can save; both halves of the sentence, typed before
  // and after the failure, must then be on disk.
  await author.closesAndReopensTheApp();
  await author.sees("Nadie subía ya al faro.");
});

story("a second start brings the first window forward", async ({ author }) => {
  const startupLog = () => readFileSync(join(author.folder, "datos/arranque.log"), "utf8");
  const firstStart = startupLog();
  await author.minimisesTheWindow();
  await author.opensTheAppAgain();
  await expect.poll(() => author.windowState()).toBe("normal");
  // An unchanged log shows that the second start added no startup of its own.
  expect(startupLog()).toBe(firstStart);
});

story("the window comes back in the size that the author gave it", async ({ author }) => {
  const size = () => author.page.evaluate(() => [outerWidth, outerHeight]);
  await author.losesPower(); // A first run that ended badly left no size behind.
  expect(await size()).toEqual([1440, 900]);
  await author.resizesTheWindow(1100, 700);
  await author.closesAndReopensTheApp();
  expect(await size()).toEqual([1100, 700]);
});

story("a window that breaks down opens again, with what was typed a moment before", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.page.waitForTimeout(10_000); // one that lived for less would only break down again
  await author.types("Nadie subía ya al faro.");
  // A short pause between the last key and the crash: the text has this long to get out of the
  // window.
  await author.page.waitForTimeout(300);
  await author.losesTheWindow();
  await author.sees("Nadie subía ya al faro.");
  await author.closesAndReopensTheApp();
  await author.sees("Nadie subía ya al faro.");
});

story("the application ends with its window, also when that goes without asking", async ({ author }) => {
  // Without runBeforeUnload the page goes at once and its beforeunload handlers do not run.
  await author.page.close();
  await author.opensTheApp();
  await author.sees("Tindra Dideviv");
});

story("the window opens too after the author moved to a new computer with all files", async ({ author }) => {
  await author.closesTheApp();
  // Chromium marks a profile as in use with a link whose target holds a host name and a process
  // id. This one names another computer, as a copied folder would.
  symlinkSync("equipo-viejo-4242", join(author.folder, "datos/window/profile/SingletonLock"));
  await author.opensTheApp();
  await author.sees("Tindra Dideviv");
});

story("Ctrl and + zooms in exact steps, up to twice the size", async ({ author }) => {
  const zoom = () => author.page.evaluate(() => devicePixelRatio);
  // The second 2 is the limit: the eleventh press changes nothing.
  for (const factor of [1.1, 1.2, 1.3, 1.4, 1.5, 1.6, 1.7, 1.8, 1.9, 2, 2]) {
    await author.presses("Control++");
    // The new zoom may arrive after the key press returns, so it is polled; five digits allow for
    // rounding in factors such as 1.1.
    await expect.poll(zoom).toBeCloseTo(factor, 5);
  }
  await author.presses("Control+-");
  await expect.poll(zoom).toBeCloseTo(1.9, 5);
  await author.presses("Control+0");
  await expect.poll(zoom).toBe(1);
});
