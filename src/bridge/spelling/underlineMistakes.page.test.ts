/*
 * Runs the underlining against a small made-up dictionary and reads the result from the browser's
 * highlight registry. The underliner is started once and listens to the whole document, so the
 * tests share its stored answers, the set of mistakes and the list of questions. Looks at the text
 * come after a delay, so the tests poll for marks, or wait a fixed time where nothing should
 * change.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { underlineMistakes } from "./underlineMistakes";

const MISTAKES = new Set(["murcielgo", "Aldáren", "baka", "kasa", "rojo-baka"]);
const questions: string[] = [];
const dictionaryChanged = underlineMistakes(async (words) => {
  questions.push(...words);
  return words.filter((word) => MISTAKES.has(word));
});

beforeEach(() => {
  document.body.replaceChildren();
  // Forgets the answers of the test before, so that words are asked anew. The questions are
  // emptied last.
  dictionaryChanged();
  questions.length = 0;
});

test.each([
  [
    "words split by bold or a note",
    "Un mur<b>ciel</b>go<i contenteditable='false'></i>, una ba<i contenteditable='false'></i>ka.",
    ["murcielgo", "baka"],
  ],
  ["words in dialogue", "—Aldáren —dijo—. ¿Kasa? «kasa»", ["Aldáren", "kasa"]],
  ["joined words as one", "un rojo-baka", ["rojo-baka"]],
  ["nothing that holds a digit", "baka2 3baka", []],
  ["no word across lines or paragraphs", "<p>mur</p><p>cielgo</p>mur<br>cielgo", []],
  ["text with an object inside", "mur<span contenteditable='false'>@</span>cielgo", []],
])("marks %s", async (_what, html, words) => {
  // The added paragraph gives each case a mark to wait for. Without it, a case that expects no
  // marks would pass before the text had been looked at.
  write(`${html}<p>Una kasa.</p>`);
  await expect.poll(marked).toEqual([...words, "kasa"]);
});

test("leaves alone what has no spell check or can't be edited", async () => {
  write("<p>baka</p>").spellcheck = false;
  document.body.insertAdjacentHTML("beforeend", "<p>kasa</p><div contenteditable>murcielgo</div>");
  await expect.poll(marked).toEqual(["murcielgo"]);
});

test("a word is no mistake while it is being typed", async () => {
  const text = write("");
  text.focus();
  await userEvent.keyboard("una baka");
  // Polling for an empty list would succeed at once, so the test has to let a look go by first.
  await pause();
  expect(marked()).toEqual([]);
  await userEvent.keyboard(" ");
  await expect.poll(marked).toEqual(["baka"]);
  // The caret may come back to it; only changing it takes the mark away.
  await userEvent.keyboard("{ArrowLeft}");
  await pause();
  expect(marked()).toEqual(["baka"]);
  await userEvent.keyboard("a");
  await expect.poll(marked).toEqual([]);
});

test("an answer for a text that has changed meanwhile marks nothing", async () => {
  const text = write("<p>una baka</p>");
  // Changes the text once the word has been asked. The answer is merely stored, and marks come
  // from reading the text again.
  await expect.poll(() => questions).toContain("baka");
  text.innerHTML = "<p>otra cosa, una kasa</p>";
  await expect.poll(marked).toEqual(["kasa"]);
});

test("each word is asked once, and again when the dictionary has changed", async () => {
  const text = write("una baka");
  await expect.poll(marked).toEqual(["baka"]);
  // This adds a second text node, yet both nodes are read as one run, and the known answer marks
  // the new "baka" without a question.
  text.append(" y otra baka");
  await expect.poll(marked).toEqual(["baka", "baka"]);
  expect(questions.filter((word) => word === "baka")).toHaveLength(1);

  MISTAKES.delete("baka");
  dictionaryChanged();
  await expect.poll(marked).toEqual([]);
  // The set is shared, so the word goes back for the tests that follow.
  MISTAKES.add("baka");
});

test("a long scene is read only where it can be seen", async () => {
  const text = write(`<p>Arriba</p>${"<p>Dentro</p>".repeat(3000)}<p>Abajo</p>`);
  // Reading stops one screen below the window, so "Abajo" is not asked yet. The 3000 equal words
  // make one question.
  await expect.poll(() => questions).toEqual(["Arriba", "Dentro"]);
  text.lastElementChild?.scrollIntoView();
  await expect.poll(() => questions).toEqual(["Arriba", "Dentro", "Abajo"]);
});

test("a field shows its mistakes below its own words while it has the keyboard", async () => {
  document.body.innerHTML = `<textarea rows="3" style="width: 200px; padding: 9px; font: 16px/24px serif"></textarea><input>`;
  const [field, next] = document.querySelectorAll<HTMLElement>("textarea, input");
  field?.focus();
  await userEvent.keyboard(
    "una baka entre muchas otras palabras que llenan más de tres líneas y al final otra kasa vieja",
  );
  await expect.poll(marked).toEqual(["baka", "kasa"]);
  // The field has scrolled: what lies at the last mark is still its word.
  const mark = [...(CSS.highlights.get("marlevo-spelling") ?? [])].at(-1) as Range;
  const { x, y, width, height } = mark.getBoundingClientRect();
  // The copy lets the pointer through, so the point finds the field itself. The middle of the four
  // letters of "kasa" is two past its start.
  const below = document.caretPositionFromPoint(x + width / 2, y + height / 2);
  expect(below?.offsetNode).toBe(field);
  expect(mark.startOffset + 2).toBe(below?.offset);

  next?.focus();
  await expect.poll(marked).toEqual([]);
});

function write(html: string): HTMLElement {
  const text = document.createElement("div");
  text.contentEditable = "true";
  text.innerHTML = html;
  document.body.append(text);
  return text;
}

function marked(): string[] {
  return [...(CSS.highlights.get("marlevo-spelling") ?? [])].map(String);
}

/**
 * Longer than the 150 ms that a look waits after a change.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve, 400));
