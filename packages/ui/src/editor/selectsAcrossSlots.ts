/**
 * Whether a selection can be extended over the slots of a shadow root as if they weren't there.
 * Until version 150 the engine stops at the first border.
 */
export function selectsAcrossSlots(): boolean {
  const frame = document.createElement("iframe"); // with a selection of its own, so the author's caret stays where it is
  frame.style.cssText = "position: fixed; opacity: 0";
  document.body.append(frame);
  const text = frame.contentDocument?.body;
  const selection = frame.contentWindow?.getSelection();
  if (!text || !selection) return false;
  text.contentEditable = "true";
  text.innerHTML = "<p>ab</p><p>cd</p><p>ef</p>";
  const middle = text.children[1]?.firstChild ?? text;

  const asUsual = extend(selection, middle);
  const root = text.attachShadow({ mode: "open", slotAssignment: "manual" });
  for (const block of text.children) {
    const slot = document.createElement("slot");
    slot.style.display = "block";
    root.append(slot);
    slot.assign(block);
  }
  const acrossSlots = extend(selection, middle);
  frame.remove();
  return acrossSlots === asUsual;
}

/** What is selected step by step. */
function extend(selection: Selection, start: Node): string {
  selection.collapse(start, 1);
  return STEPS.map(([direction, unit]) => {
    selection.modify("extend", direction, unit);
    return String(selection);
  }).join();
}

const STEPS = [
  ["forward", "line"],
  ["forward", "character"],
  ["backward", "line"],
  ["backward", "line"],
  ["backward", "character"],
] as const;
