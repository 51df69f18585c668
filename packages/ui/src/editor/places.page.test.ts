/*
 * Checks, on a real editor, the places that are kept or looked up in a scene: caret spots, note
 * and bookmark markers, search matches and the word under a right click. Most cases set up a scene
 * in the notation of openScene, act on it, and compare what sceneOf writes back, so text, markers
 * and caret are checked at once.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { caretSpotOf, placeCaret } from "./caretSpot";
import { FIND_HIGHLIGHT_MS, locateMatch, showMatch } from "./findHighlight";
import {
  bookmarkPosition,
  insertBookmarkMarker,
  insertMarker,
  markerPosition,
  removeMarker,
  suggestedNameAt,
} from "./markers";
import { openScene, sceneOf } from "./openScene.fixture";

// The offset counts letters and line breaks but no markers: in the first row 5 stands for U, n, o,
// the break and d. A block or offset beyond the end leads to the last place there is.
test.each([
  ["after the same letters, whatever markers have come", ["Un{a}o/d{b}os"], [0, 5], ["Un{a}o/d{b}|os"]],
  ["before a line break", ["Uno/dos"], [0, 3], ["Uno|/dos"]],
  ["at the end of a shorter block", ["Uno", "Dos"], [0, 9], ["Uno|", "Dos"]],
  ["at the end of a shorter text", ["Uno", "Dos"], [7, 1], ["Uno", "Dos|"]],
  ["in the text before a last scene break", ["Uno", "***"], [5, 0], ["Uno|", "***"]],
])("the caret comes back %s", (_rule, lines, [block = 0, offset = 0], after) => {
  const editor = openScene(...lines);
  placeCaret(editor, { block, offset });
  expect(sceneOf(editor)).toEqual(after);
  // The spot read from where the caret landed has to lead there again, even where the one asked
  // for did not exist.
  const spot = caretSpotOf(editor);
  placeCaret(editor, spot);
  expect(sceneOf(editor)).toEqual(after);
});

test("a selected scene break is no place for a caret", () => {
  const editor = openScene("Uno|", "***");
  // "Uno" takes the positions 0 to 5, so the scene break stands at 5.
  editor.commands.setNodeSelection(5);
  expect(caretSpotOf(editor)).toBeNull();
});

test("a marker goes where it is wanted and is found again", () => {
  const editor = openScene("Uno|", "Dos tres cuatro, cinco seis siete");
  expect(insertMarker(editor, "n", 6)).toBe(true);
  // 999 is cut down to the end of the scene. The second text starts at 6 and holds 33 letters and
  // the note's marker by then, which makes 40. The last lookup is null because "s" is the id of a
  // bookmark, not of a note.
  expect(insertBookmarkMarker(editor, "s", 999)).toBe(true);
  expect([markerPosition(editor, "n"), bookmarkPosition(editor, "s"), markerPosition(editor, "s")]).toEqual([
    6,
    40,
    null,
  ]);
  expect(suggestedNameAt(editor, 6)).toBe("Dos tres cuatro, cinco seis siete");
  // From the first paragraph the name runs on into the second, with a space between them, and is
  // cut short with an ellipsis.
  expect(suggestedNameAt(editor, 1)).toBe("Uno Dos tres cuatro, cinco seis…");
  expect([removeMarker(editor, "n"), removeMarker(editor, "n")]).toEqual([true, false]);
});

// With words selected, the caret moves behind the marker and the selection is gone, or the next
// letter would replace the words. In "Xan|dre" nothing is selected: the marker moves from 4 to the
// word's end at 7, and the caret stays.
test.each([
  ["behind what is selected", ["En |1881| llegó"], 8, ["En 1881{n}| llegó"]],
  ["and behind all of a scene", ["|Uno", "Dos|"], 9, ["Uno", "Dos{n}|"]],
  ["behind the word that it would tear", ["Xan|dre"], 4, ["Xan|dre{n}"]],
])("a marker stands %s, and the next letter takes nothing away", (_place, before, at, after) => {
  const editor = openScene(...before);
  insertMarker(editor, "n", at);
  expect(sceneOf(editor)).toEqual(after);
});

// The two bars in the last row are one selection: its anchor stays behind the marker while its
// head goes on to the next paragraph.
test.each([
  ["{ArrowRight}", ["Uno{n}", "|Dos"]],
  ["{Control>}{ArrowRight}{/Control}", ["Uno{n}", "|Dos"]],
  ["{Shift>}{ArrowRight}{/Shift}", ["Uno{n}|", "|Dos"]],
])("%s leads on from a marker that ends its paragraph", async (key, after) => {
  const editor = openScene("Uno{n}|", "Dos");
  await userEvent.keyboard(key);
  expect(sceneOf(editor)).toEqual(after);
});

test("what was searched shows for a moment, and selects nothing", () => {
  vi.useFakeTimers();
  const editor = openScene("Calma|", "Un {n}Árbol", "Arboleda");
  const marked = () => editor.view.dom.querySelector(".mlv-find")?.textContent ?? null;
  const show = (query: string) => {
    const match = locateMatch(editor, query);
    if (match) showMatch(editor, match);
  };
  show("arbol calma");
  expect([marked(), ...sceneOf(editor)]).toEqual(["Árbol", "Calma", "Un {n}|Árbol", "Arboleda"]);
  vi.advanceTimersByTime(FIND_HIGHLIGHT_MS - 1);
  show("arboleda");
  // By now the time of the first match has run out, and it must not take away the mark of the
  // second, which has one millisecond left.
  vi.advanceTimersByTime(FIND_HIGHLIGHT_MS - 1);
  expect(marked()).toBe("Arboleda");
  vi.advanceTimersByTime(1);
  expect(marked()).toBeNull();
  show("calma");
  // An edit ends the mark at once, without waiting for the timer.
  editor.view.dispatch(editor.state.tr.insertText("¡"));
  expect(marked()).toBeNull();
  vi.useRealTimers();
});

test("what is found far away comes into view, though the keyboard is elsewhere", () => {
  const editor = openScene(...Array.from({ length: 400 }, (_, i) => `Línea ${i}`));
  editor.view.dom.blur();
  const match = locateMatch(editor, "390");
  if (match) showMatch(editor, match);
  // 300 is the middle of the 600 pixel high box that openScene puts around the page.
  expect(Math.abs(editor.view.coordsAtPos(editor.state.selection.head).top - 300)).toBeLessThan(30);
});

test("the menu of a right click speaks of the word that was clicked", async () => {
  const editor = openScene("Uno", "Dos|");
  let atMenu: readonly string[] = [];
  // The caret is noted while the event is under way; looked at after the click, it could not show
  // that it had moved before a menu reads it.
  document.addEventListener("contextmenu", () => (atMenu = sceneOf(editor)), { once: true });
  await userEvent.click(editor.view.dom.children[0] as Element, { button: "right", position: { x: 1, y: 10 } });
  expect(atMenu).toEqual(["|Uno", "Dos"]);
});
