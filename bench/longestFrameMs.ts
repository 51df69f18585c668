import type { Page } from "playwright-core";

/** Of the next sixty, during which something is done. A screen shows a frame every 16.7 ms; a longer one was dropped. */
export async function longestFrameMs(page: Page, act: () => Promise<void>): Promise<number> {
  const longest = page.evaluate(async () => {
    const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve));
    const frames = [await nextFrame()];
    while (frames.length < 60) frames.push(await nextFrame());
    return Math.max(...frames.map((time, i) => time - (frames[i - 1] ?? time)));
  });
  await act();
  return longest;
}
