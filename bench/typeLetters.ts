import type { Page } from "playwright-core";

/** Of different length, or all presses would fall into the same part of a frame. */
const pauseMs = (press: number) => 25 + ((press * 7) % 17);

/** Types into whatever has the keyboard. Gives how long each letter took to be painted, the fastest first. */
export async function typeLetters(page: Page, letters: string): Promise<readonly number[]> {
  await page.evaluate(() => {
    const times: number[] = [];
    window.onkeydown = ({ timeStamp }) => {
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => times.push(performance.now() - timeStamp); // right after the frame was painted
        port2.postMessage(null);
      });
    };
    Object.assign(window, { keyTimes: times });
  });
  for (const [press, letter] of [...letters].entries()) {
    await page.keyboard.press(letter === " " ? "Space" : letter);
    await page.waitForTimeout(pauseMs(press));
  }
  const times = await page.evaluate(() => (window as unknown as { keyTimes: number[] }).keyTimes);
  return times.sort((a, b) => a - b);
}
