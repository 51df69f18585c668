import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";
import { createInitialWorkspace, useWorkspace } from "./workspace";

const stored = new Map<string, string>();

beforeEach(() => {
  stored.clear();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

test("a book keeps its author and its look, and is compiled only with its last word", async () => {
  const { outside, controller, getState, idOf, type } = await openNovel();
  controller.setWriting({ paragraph: { sizePt: 15 } });
  controller.setWriting({ wordsPerPage: 300 });
  expect(getState().manifest?.writing).toEqual({
    paragraph: { align: "justify", sizePt: 14, lineHeight: 1.5 },
    wordsPerPage: 300,
  });

  await controller.select(idOf("La libreta"));
  const options = { rootId: null, title: "El faro", author: " Ana Ruiz ", word: true, epub: false };
  const works = outside.failing("saveDocument");
  type("La última frase.");
  expect(await controller.compile(options)).toMatchObject({ failure: expect.stringMatching(/^No se pudo guardar/) });
  works();
  expect(await controller.compile(options)).toMatchObject({ files: [{ kind: "docx" }] });
  expect(outside.callsOf("compileBook")).toEqual([[{ ...options, author: "Ana Ruiz" }]]);
  expect((await outside.otherDevice().getManifest()).author).toBe("Ana Ruiz");
});

test.each([
  ["paper", "1", "paper", true],
  ["Paper", "true", "dark", false],
  [null, null, "dark", false],
])("the theme %s and the lore menu %s come back as %s and %s", (theme, menu, shownTheme, isFolded) => {
  if (theme && menu) stored.set("marlevo.theme", theme).set("marlevo.loreNavCollapsed", menu);
  expect(createInitialWorkspace()).toMatchObject({ theme: shownTheme, loreNavCollapsed: isFolded });
});

test("closing the export dialog forgets the scenes it was opened for", () => {
  const { setExportScope, setExportOpen, setTheme } = useWorkspace.getState();
  const scope = { label: "Personajes", title: "Personajes", sceneIds: ["a"] };
  setExportScope(scope);
  setExportOpen(true);
  expect(useWorkspace.getState().exportScope).toBe(scope);
  setExportOpen(false);
  expect(useWorkspace.getState().exportScope).toBeNull();
  setTheme("paper");
  expect(stored.get("marlevo.theme")).toBe("paper");
});
