import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot, type Root } from "react-dom/client";
import { onTestFinished } from "vitest";
import { page } from "vitest/browser";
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

/** For the rest of the test, which gives the window its usual size back also when it fails. */
export async function resizeWindow(width: number, height: number): Promise<void> {
  onTestFinished(() => page.viewport(1440, 900));
  await page.viewport(width, height);
}
