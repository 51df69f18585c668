import { contentPlainText, docFrom, findSpotAgain, lettersAround, newDocumentRecord, nodeText } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
  const stored = new Map<string, string>();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

type Opened = Awaited<ReturnType<typeof openNovel>>;

const NOVEL = {
  "I/Todo": ["Ana espera.", "# Alba", "Ana sube.", "# Ocaso", "Ana baja"],
  "I/Mar": ["Ana nada"],
};
const TYPED = ", y mientras tanto el mar sigue ahí, y nadie lo mira desde la torre";
const CALLS = [
  "saveDocument",
  "loadDocument",
  "createSnapshot",
  "loadSnapshot",
  "saveManifest",
  "applyReplace",
  "documentVersion",
] as const;

async function split({ controller }: Opened): Promise<void> {
  controller.requestSplit();
  await controller.confirmSplit();
}

async function replace({ controller }: Opened): Promise<void> {
  controller.replacer.open({ find: "Ana", replaceWith: "Maximiliana" });
  await vi.advanceTimersByTimeAsync(4000);
  await controller.replacer.apply();
  controller.replacer.close();
}

function takeReplaceBack({ controller, getState }: Opened): void {
  const { offer } = getState().notice ?? {};
  if (offer?.kind === "undo") void controller.replacer.undo(offer.replaced);
}

async function putInItalics({ controller }: Opened): Promise<void> {
  const { scenes, terms } = await controller.glossaryItalic.preview();
  const words = terms.map(({ entryId }) => entryId);
  await controller.glossaryItalic.apply(
    words,
    scenes.map(({ nodeId }) => nodeId),
  );
}

const older = newDocumentRecord("", docFrom("# Alba", "Ana", "no baja"));

async function restoreOlder({ controller, idOf }: Opened): Promise<void> {
  const today = controller.currentContent();
  await new Promise((read) => setTimeout(read, 300));
  await controller.restoreVersion(idOf("Todo"), older, "Antes", today);
}

// The scene that is open, what was done to it before, what is done while the author types, and where the sentence stands then.
test.each<[string, string, readonly ((novel: Opened) => unknown)[], string]>([
  ["the scene is divided into chapters", "Todo", [split], "Ocaso"],
  ["a name is replaced in the whole book", "Todo", [replace], "Todo"],
  ["a replacement is taken back", "Mar", [replace, takeReplaceBack], "Mar"],
  [
    "the words of the glossary get their italics",
    "Todo",
    [({ controller }) => controller.glossary.sendTerm("Ana"), putInItalics],
    "Todo",
  ],
  ["an older version comes back", "Todo", [restoreOlder], "Todo"],
  [
    "a copy comes back in another scene",
    "Todo",
    [({ controller, idOf }) => controller.restoreSceneFromCopy(idOf("Mar"), older)],
    "Todo",
  ],
  [
    "the pages of the book change its first paragraph",
    "Todo",
    [
      ({ controller, idOf }) =>
        controller.changeScene(idOf("Todo"), ({ content }) => ({
          type: "doc",
          content: [...docFrom("Uno", "Dos").content, ...content.slice(1)],
        })),
    ],
    "Todo",
  ],
  [
    "another scene goes and comes back",
    "Todo",
    [
      ({ controller, idOf }) => {
        controller.trash(idOf("Mar"));
        controller.restore(idOf("Mar"));
      },
    ],
    "Todo",
  ],
])("a sentence stays whole while %s", async (_what, scene, steps, place) => {
  for (const diskMs of [0, 20, 100, 500]) {
    const novel = await openNovel(NOVEL);
    await novel.controller.select(novel.idOf(scene));
    for (const step of steps.slice(0, -1)) await step(novel);
    await typeDuring(novel, diskMs, steps.at(-1));
    expect(await sentencesIn(novel), `${diskMs} ms`).toEqual([place]);
    expect(novel.getState().editing?.nodeId).toBe(novel.idOf(place));
  }
});

test("a sentence stays whole in the middle of a paragraph that the older version lacks", async () => {
  for (const diskMs of [0, 20, 100, 500]) {
    const novel = await openNovel(NOVEL);
    await novel.controller.select(novel.idOf("Todo"));
    await typeDuring(novel, diskMs, restoreOlder, 3);
    expect(await sentencesIn(novel), `${diskMs} ms`).toEqual(["Todo"]);
  }
});

test("chapters that become one scene again take the sentence along that was begun in one of them", async () => {
  for (const diskMs of [0, 20, 100, 500]) {
    const novel = await openNovel(NOVEL);
    await novel.controller.select(novel.idOf("Todo"));
    await split(novel);
    await novel.controller.select(novel.idOf("Ocaso"));
    await typeDuring(novel, diskMs, ({ controller }) => {
      void controller.lookAtDisk(); // the disk is busy
      controller.stepOutline("undo");
    });
    expect(await sentencesIn(novel), `${diskMs} ms`).toEqual(["Todo"]);
    expect(novel.getState().editing?.nodeId).toBe(novel.idOf("Todo"));
  }
});

test("what is typed in two places while their scene is divided goes into two chapters, and the caret into the last", async () => {
  const novel = await openNovel(NOVEL);
  const { controller, getState, idOf, type, savedTextOf } = novel;
  await controller.select(idOf("Todo"));
  novel.outside.before("saveDocument", () => new Promise((answer) => setTimeout(answer, 500)));
  void split(novel);
  await vi.advanceTimersByTimeAsync(200);
  type("Ana espera, sola.\nY mira.\n# Alba\nAna sube.\n# Ocaso\nAna baja, al fin");
  controller.carets.keep(idOf("Todo"), { block: 5, offset: 16 });
  await vi.advanceTimersByTimeAsync(20_000);
  expect(getState().editing?.nodeId).toBe(idOf("Ocaso"));
  const chapters = await Promise.all(["Todo", "Alba", "Ocaso"].map(savedTextOf));
  expect(chapters).toEqual(["Ana espera, sola.\nY mira.", "Alba\nAna sube.", "Ocaso\nAna baja, al fin"]);
});

/** The author writes a sentence in the last paragraph of the open scene, and `act` begins just before. */
async function typeDuring(
  novel: Opened,
  diskMs: number,
  act?: (novel: Opened) => unknown,
  lettersBehind = 0,
): Promise<void> {
  for (const call of CALLS) novel.outside.before(call, () => new Promise((answer) => setTimeout(answer, diskMs)));
  const write = sitDown(novel, lettersBehind);
  void act?.(novel);
  for (const letter of TYPED) {
    await vi.advanceTimersByTimeAsync(60);
    write(letter);
  }
  await vi.advanceTimersByTimeAsync(20_000);
}

/** Each letter goes where the caret is. Whenever the text is another one, it is found again as the editor does. */
function sitDown({ controller, getState }: Opened, lettersBehind: number) {
  const { carets, currentContent, documentChanged } = controller;
  const lines = () => currentContent()?.content.map(nodeText) ?? [];
  const last = () => ({ block: lines().length - 1, offset: lines().at(-1)?.length ?? 0 });
  let shown = getState().editing;
  let caret = { ...last(), offset: last().offset - lettersBehind };
  const keep = (text = "") => carets.keep(shown?.nodeId ?? "", { ...caret, ...lettersAround(text, caret.offset) });
  keep(lines().at(-1));

  return (letter: string) => {
    const { editing } = getState();
    if (editing?.loadKey !== shown?.loadKey) {
      const texts = lines();
      const spot = findSpotAgain((i) => texts[i] ?? "", texts.length, carets.spotIn(editing?.nodeId ?? "") ?? caret);
      caret = spot.block < texts.length ? spot : last();
    }
    shown = editing;
    const { content = [] } = currentContent() ?? {};
    const line = lines()[caret.block] ?? "";
    const text = line.slice(0, caret.offset) + letter + line.slice(caret.offset);
    const written = content.map((node, i) =>
      i === caret.block ? { ...node, content: [{ type: "text", text }] } : node,
    );
    caret = { block: caret.block, offset: caret.offset + 1 };
    documentChanged(shown?.loadKey ?? 0, () => ({ type: "doc", content: written }), 1);
    keep(text);
  };
}

/** The scenes on the disk that hold any of it, and how much if it isn't all. */
async function sentencesIn({ outside }: Opened): Promise<readonly string[]> {
  const disk = outside.otherDevice();
  const scenes = (await disk.getManifest()).binder.filter(({ kind }) => kind === "text");
  const found = await Promise.all(
    scenes.map(async ({ id, title }) => {
      const text = contentPlainText((await disk.loadDocument(id)).content);
      if (text.split(TYPED).length === 2 && !text.replace(TYPED, "").includes(",")) return [title];
      return text.includes(",") ? [`${title}: ${text}`] : [];
    }),
  );
  return found.flat();
}
