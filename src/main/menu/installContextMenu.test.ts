import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { APP_URL } from "../../shared/appUrl";
import type { MenuEntry, RightClick, ShellWindow, WindowEvents } from "../shell/shell";
import { installContextMenu } from "./installContextMenu";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("the page's items stand in the menu and run under their own request", async () => {
  const window = openWindow();
  window.rightClick();
  await window.reply("menu-1", [{ id: "note", label: "Agregar nota aquí" }]);
  window.choose("Agregar nota aquí");
  expect(window.sent.at(-1)).toEqual(["menu:action", { requestId: "menu-1", id: "note" }]);
});

test("a page that is slow costs only its items", async () => {
  const window = openWindow();
  window.rightClick();
  await vi.advanceTimersByTimeAsync(4999);
  expect(window.menus).toHaveLength(0);
  await vi.advanceTimersByTimeAsync(1);
  await window.reply("menu-1", [{ id: "late", label: "Tarde" }]);
  expect(window.menus.map(labels)).toEqual([["Cortar", "Copiar", "Pegar", "Seleccionar todo"]]);
});

test("an answer from a strange page is not heard", async () => {
  const window = openWindow();
  window.rightClick();
  await window.reply("menu-1", [{ id: "x", label: "Ajena" }], "https://example.org/");
  await vi.advanceTimersByTimeAsync(5000);
  expect(labels(window.menus[0] ?? [])).not.toContain("Ajena");
});

test("of two quick right clicks only the second shows a menu", async () => {
  const window = openWindow();
  window.rightClick();
  window.rightClick();
  await window.reply("menu-2", [{ id: "second", label: "Segunda" }]);
  await window.reply("menu-1", [{ id: "first", label: "Primera" }]);
  expect(window.menus.map((menu) => labels(menu)[0])).toEqual(["Segunda"]);
});

test("where nothing can be edited or copied the page is not even asked", () => {
  const window = openWindow();
  window.rightClick({ isEditable: false });
  expect(window.sent).toEqual([]);
});

function openWindow() {
  const listeners: { [K in keyof WindowEvents]?: WindowEvents[K] } = {};
  const sent: unknown[] = [];
  const menus: (readonly MenuEntry[])[] = [];
  const window: Pick<ShellWindow, "send" | "on" | "showMenu"> = {
    send: (channel, payload) => sent.push([channel, payload]),
    on(event, listener) {
      listeners[event] = listener;
      return () => delete listeners[event];
    },
    showMenu: (entries) => menus.push(entries),
  };
  installContextMenu(window as ShellWindow);
  return {
    sent,
    menus,
    rightClick: (click: Partial<RightClick> = {}) => listeners.rightClick?.({ ...overText, ...click }),
    async reply(requestId: string, items: unknown, frameUrl = APP_URL) {
      listeners.notice?.({ frameUrl, send() {} }, "menu:reply", { requestId, items });
      await vi.advanceTimersByTimeAsync(0);
    },
    choose(label: string) {
      const entry = menus.at(-1)?.find((one) => one.kind === "action" && one.label === label);
      if (entry?.kind === "action") entry.run();
    },
  };
}

function labels(menu: readonly MenuEntry[]): string[] {
  return menu.flatMap((entry) => (entry.kind === "separator" ? [] : [entry.label]));
}

const overText: RightClick = {
  x: 10,
  y: 20,
  misspelledWord: "",
  dictionarySuggestions: [],
  selectionText: "",
  isEditable: true,
  editFlags: { canCut: false, canCopy: false, canPaste: true, canSelectAll: true },
  replaceMisspelling() {},
};
