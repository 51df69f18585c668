import type { Inline } from "@marlevo/layout-engine";

export function appendInlines(parent: HTMLElement, inlines: readonly Inline[]): void {
  for (const inline of inlines) {
    if (typeof inline === "string") {
      parent.append(inline);
      continue;
    }
    const element = document.createElement("span");
    if (inline.className) element.className = inline.className;
    Object.assign(element.style, inline.css);
    appendInlines(element, inline.children);
    parent.append(element);
  }
}
