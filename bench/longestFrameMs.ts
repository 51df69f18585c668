import type { Page } from "playwright-core";

/** While something is done, and of at least sixty. A screen shows a frame every 16.7 ms; a longer one was dropped. */
export async function longestFrameMs(page: Page, act: () => Promise<void>): Promise<number> {
  const longest = page.evaluate(async () => {
    const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve));
    let before = await nextFrame();
    let longestMs = 0;
    for (let count = 1; count < 60 || !("isDone" in window); count++) {
      const time = await nextFrame();
      longestMs = Math.max(longestMs, time - before);
      before = time;
    }
    Reflect.deleteProperty(window, "isDone");
    return longestMs;
  });
  await act();
  await page.evaluate(() => Object.assign(window, { isDone: true }) && undefined);
  return longest;
}
