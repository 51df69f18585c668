import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { test } from "vitest";
import { type Author, sitDown } from "./author";

/**
 * A story about an author in front of the real application, with a computer of their own.
 * When it fails, the folder with the last screen, the logs and the files stays, and the message names it.
 */
export const story = test.extend<{ author: Author }>({
  author: async ({ task, onTestFinished }, use) => {
    const errors = () => task.result?.errors ?? [];
    const folder = mkdtempSync(join(tmpdir(), "historia-"));
    // Registered first, it runs last: after whatever else the story has opened there.
    onTestFinished(() => {
      if (errors().length === 0) rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
    });
    const author = await sitDown(folder);
    await use(author);

    if (errors().length > 0) await author.page.screenshot({ path: join(folder, "pantalla.png") }).catch(() => {});
    for (const error of errors()) error.message += `\nPantalla y registros: ${folder}`;
    await author.leaves();
  },
});
