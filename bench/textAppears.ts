import type { Page } from "playwright-core";

/** With each picture of the page. To wait for an element is to look for it every half second. */
export async function textAppears(page: Page, text: string): Promise<void> {
  await page.waitForFunction((wanted) => document.body.textContent?.includes(wanted), text);
}
