import { expect, test } from "vitest";
import { keepPage } from "./keepPage";

keepPage();

test.each([
  ["the browser's commands", ["F5", "BrowserRefresh", "BrowserBack", "Ctrl p", "Ctrl s", "Ctrl u", "Alt Home"], true],
  ["what belongs to the text", ["a", "Enter", "Ctrl c", "Ctrl z", "Ctrl ArrowLeft", "Ctrl Backspace"], false],
  ["closing, the whole screen and the menu key", ["Alt F4", "F11", "Shift F10"], false],
  ["signs written with AltGr", ["AltGr @", "AltGr €"], false],
])("%s", (_whose, keys, isHeldBack) => {
  expect(keys.filter((key) => press(key).defaultPrevented === isHeldBack)).toEqual(keys);
});

function press(keys: string): KeyboardEvent {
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
  document.body.dispatchEvent(event);
  return event;
}
