import type { Page } from "playwright-core";

/** From a click until an element has its first words on the screen. */
export async function clickToTextMs(page: Page, click: () => Promise<void>, selector: string): Promise<number> {
  await page.evaluate((wanted) => {
    addEventListener(
      "click",
      () => {
        const start = performance.now();
        const look = () => {
          const isShown = (document.querySelector(wanted)?.textContent ?? "").length > 100;
          if (isShown) setTimeout(() => Object.assign(window, { openedMs: performance.now() - start }));
          else requestAnimationFrame(look);
        };
        requestAnimationFrame(look);
      },
      { capture: true, once: true },
    );
  }, selector);
  await click();
  await page.waitForFunction(() => "openedMs" in window);
  return page.evaluate(() => {
    const { openedMs } = window as unknown as { openedMs: number };
    Reflect.deleteProperty(window, "openedMs");
    return openedMs;
  });
}
