import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot, type Root } from "react-dom/client";
import { expect, onTestFinished } from "vitest";
import { cdp, page } from "vitest/browser";
import "../styles/fonts";
import "../styles/styles.css";

/** Puts a component on the real page until the test is over. */
export function show(component: ReactNode): Root {
  const place = document.body.appendChild(document.createElement("div"));
  const root = createRoot(place);
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  flushSync(() => root.render(component));
  return root;
}

/** The author looks something up in another window, and comes back. */
export async function lookAway(meanwhile = () => {}): Promise<void> {
  const engine = cdp() as unknown as { send(method: string, parameters?: object): Promise<{ windowId: number }> };
  const { windowId } = await engine.send("Browser.getWindowForTarget");
  const becomes = (windowState: string) =>
    engine.send("Browser.setWindowBounds", { windowId, bounds: { windowState } });
  await engine.send("Emulation.setFocusEmulationEnabled", { enabled: false }); // else the page is told nothing
  await becomes("minimized");
  await expect.poll(() => document.hasFocus()).toBe(false);
  meanwhile();
  await becomes("normal");
  await expect.poll(() => document.hasFocus()).toBe(true);
  await engine.send("Emulation.setFocusEmulationEnabled", { enabled: true });
}

/** For the rest of the test, which gives the window its usual size back also when it fails. */
export async function resizeWindow(width: number, height: number): Promise<void> {
  onTestFinished(() => page.viewport(1440, 900));
  await page.viewport(width, height);
}
