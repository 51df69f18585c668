/*
 * Sends made-up keys and drops through the page and reads from defaultPrevented whether keepPage
 * held them back. The events bubble up to the window, where its listeners stand.
 */
import { expect, test } from "vitest";
import { keepPage } from "./keepPage";

// Once for the whole file, since its listeners stay on the window.
keepPage();

test.each([
  ["the browser's commands", ["F5", "BrowserRefresh", "BrowserBack", "Ctrl p", "Ctrl s", "Ctrl u", "Alt Home"], true],
  ["selecting the whole window", ["Ctrl a"], true],
  ["what belongs to the text", ["a", "Enter", "Ctrl c", "Ctrl z", "Ctrl ArrowLeft", "Ctrl Backspace"], false],
  ["closing, the whole screen and the menu key", ["Alt F4", "F11", "Shift F10"], false],
  ["signs written with AltGr", ["AltGr @", "AltGr €"], false],
])("%s", (_whose, keys, isHeldBack) => {
  // Only keys that behaved as expected stay in the list, so a failure shows which ones are
  // missing.
  expect(keys.filter((key) => press(key).defaultPrevented === isHeldBack)).toEqual(keys);
});

test("all of a text can be selected", () => {
  expect(press("Ctrl a", document.body.appendChild(document.createElement("textarea"))).defaultPrevented).toBe(false);
});

test("a dropped file or link opens nothing, and a link may still be dropped into a text", () => {
  const field = document.body.appendChild(document.createElement("textarea"));
  const drop = (onto: Element, type: string) => {
    const dataTransfer = new DataTransfer();
    if (type === "Files") dataTransfer.items.add(new File([""], "a.txt"));
    else dataTransfer.setData(type, "https://example.com/");
    // dispatchEvent gives false when the default was prevented; turned round, true means held
    // back.
    return !onto.dispatchEvent(new DragEvent("drop", { dataTransfer, bubbles: true, cancelable: true }));
  };
  // All three must be held back; the two after them must both be let through.
  expect([drop(document.body, "text/uri-list"), drop(document.body, "Files"), drop(field, "Files")]).not.toContain(
    false,
  );
  expect([drop(field, "text/uri-list"), drop(document.body, "text/plain")]).not.toContain(true);
});

function press(keys: string, target: Element = document.body): KeyboardEvent {
  // Reversed, the key comes first: «Ctrl a» gives a and Ctrl, while a lone «F5» leaves the
  // modifier empty.
  const [key = "", modifier = ""] = keys.split(" ").reverse();
  const event = new KeyboardEvent("keydown", {
    key,
    bubbles: true,
    cancelable: true,
    ctrlKey: modifier === "Ctrl",
    altKey: modifier === "Alt",
    shiftKey: modifier === "Shift",
    modifierAltGraph: modifier === "AltGr",
  });
  target.dispatchEvent(event);
  return event;
}
