import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot, type Root } from "react-dom/client";
import { onTestFinished } from "vitest";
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
