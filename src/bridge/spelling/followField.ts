import { isTextField, type TextField } from "./textField";

/** The field that has the keyboard, and its text once more. */
export interface FollowedField {
  readonly field: TextField;
  readonly copy: Text;
}

/** What decides where each letter stands. */
const LETTERING = /^(direction|font|hyphens|letter|line|overflow-wrap|padding|tab|text|white|word)/;

/**
 * Highlights can't reach into a field. So the one in use gets a copy of its text, unseen and exactly over it:
 * a line below a word of the copy looks like one in the field.
 */
export function followField(sheet: CSSStyleSheet): () => FollowedField | null {
  const host = document.createElement("div");
  host.ariaHidden = "true";
  const shadow = host.attachShadow({ mode: "closed" });
  shadow.adoptedStyleSheets = [sheet];
  const lines = shadow.appendChild(document.createElement("div"));
  const copy = lines.appendChild(new Text());
  let field: TextField | null = null;

  function follow(next: TextField): void {
    field = next;
    const style = getComputedStyle(next);
    lines.style.cssText = "box-sizing: border-box; width: 100%; height: 100%; overflow: hidden; color: transparent";
    for (const name of style) if (LETTERING.test(name)) lines.style.setProperty(name, style.getPropertyValue(name));
    lines.style.textOverflow = "clip";
    if (next instanceof HTMLInputElement) {
      const height = next.clientHeight - Number.parseFloat(style.paddingTop) - Number.parseFloat(style.paddingBottom);
      lines.style.lineHeight = `${height}px`; // its one line stands in the middle
      lines.style.whiteSpace = "pre";
    }
    document.body.append(host);
    keepUp();
  }

  function keepUp(): void {
    if (!field) return;
    const box = field.getBoundingClientRect();
    const seen = seenPart(field);
    const left = box.left + field.clientLeft;
    const top = box.top + field.clientTop;
    const [width, height] = [field.clientWidth, field.clientHeight];
    host.style.cssText = `position: fixed; z-index: 2147483647; pointer-events: none;
      left: ${left}px; top: ${top}px; width: ${width}px; height: ${height}px;
      clip-path: inset(${seen.top - top}px ${left + width - seen.right}px ${top + height - seen.bottom}px ${seen.left - left}px)`;
    write(field.value);
    lines.scrollTo(field.scrollLeft, field.scrollTop);
  }

  /** Changes only what differs, so that the lines below the other words move along with them. */
  function write(value: string): void {
    const next = `${value}\u200B`; // without it a last empty line would have no height
    let start = 0;
    while (start < next.length && next[start] === copy.data[start]) start++;
    let end = 0;
    while (end < Math.min(next.length, copy.length) - start && next.at(-1 - end) === copy.data.at(-1 - end)) end++;
    if (start < Math.max(next.length, copy.length)) {
      copy.replaceData(start, copy.length - end - start, next.slice(start, next.length - end));
    }
  }

  function leave(): void {
    field = null;
    host.remove();
  }

  document.addEventListener("focusin", ({ target }) => {
    if (isTextField(target) && target.spellcheck) follow(target);
  });
  document.addEventListener("focusout", leave);
  for (const type of ["input", "scroll"]) document.addEventListener(type, keepUp, { capture: true, passive: true });

  return () => {
    if (field?.isConnected) keepUp();
    else leave();
    return field && { field, copy };
  };
}

/** Fields in a scrolled column may be half hidden. */
function seenPart(field: HTMLElement): { top: number; right: number; bottom: number; left: number } {
  let { top, right, bottom, left } = field.getBoundingClientRect();
  for (let parent = field.parentElement; parent; parent = parent.parentElement) {
    if (getComputedStyle(parent).overflow === "visible") continue;
    const box = parent.getBoundingClientRect();
    top = Math.max(top, box.top);
    right = Math.min(right, box.right);
    bottom = Math.min(bottom, box.bottom);
    left = Math.max(left, box.left);
  }
  return { top, right, bottom, left };
}
