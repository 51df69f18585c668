import { resizeWindow, show } from "@marlevo/kit/testing";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../state/openNovel.fixture";
import { ProjectContext } from "../state/useProject";
import { docSearchState } from "./docSearch";
import { FindBar, type FindBarProps } from "./FindBar";
import { openScene, sceneOf } from "./openScene.fixture";

const button = (name: string) => page.getByRole("button", { name, exact: true });
const UNDO = "{Control>}z{/Control}";

type BarProps = Pick<FindBarProps, "editor" | "onClose"> & { readonly initialQuery: string };

function Bar({ initialQuery, ...rest }: BarProps) {
  const [query, setQuery] = useState(initialQuery);
  const [isAskedFor, setIsAskedFor] = useState(true);
  return (
    <FindBar
      {...rest}
      query={query}
      onQuery={setQuery}
      isAskedFor={isAskedFor}
      onKeyboard={() => setIsAskedFor(false)}
    />
  );
}

async function findIn(lines: readonly string[], query = "") {
  const { controller, getState } = await openNovel();
  const editor = openScene(...lines);
  const onClose = vi.fn();
  const root = show(
    <ProjectContext value={controller}>
      <Bar editor={editor} onClose={onClose} initialQuery={query} />
    </ProjectContext>,
  );
  onClose.mockImplementation(() => root.render(null));
  return { editor, getState };
}

test("the author walks through what is found, first from the caret on", async () => {
  const { editor } = await findIn(["La casa y la caja", "Cal|ma. {n}Caso cerrado, camino a casa"]);
  await userEvent.keyboard("ca");
  await expect.element(page.getByText("4 de 6")).toBeVisible();
  await userEvent.keyboard("s");
  await expect.element(page.getByText("2 de 3")).toBeVisible();
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.element(page.getByText("1 de 3")).toBeVisible();
  await userEvent.keyboard("{Shift>}{Enter}{/Shift}a");
  expect(sceneOf(editor)).toEqual(["La casa y la caja", "Calma. {n}Caso cerrado, camino a |casa"]);
  await page.getByText("Coincidir mayúsculas").click();
  await page.getByRole("searchbox").fill("Cas");
  await expect.element(page.getByText("1 de 1")).toBeVisible();
  await page.getByText("Palabra completa").click();
  await expect.element(page.getByText("Sin coincidencias")).toBeVisible();
  await expect.element(button("Siguiente")).toBeDisabled();

  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("search")).not.toBeInTheDocument();
  await userEvent.keyboard("x");
  expect(sceneOf(editor)[1]).toBe("Calx|ma. {n}Caso cerrado, camino a casa");
  expect(docSearchState(editor).params).toBeNull();
});

test("a new text is not found again at once, and looks like the first letter it replaces", async () => {
  const { editor } = await findIn(["|a b a"], "a");
  editor.view.dispatch(editor.state.tr.addMark(1, 2, editor.schema.mark("italic")));
  await page.getByPlaceholder("Reemplazar con").fill("aa");
  await userEvent.keyboard("{Enter}");
  expect(sceneOf(editor)).toEqual(["aa b |a"]);
  await expect.element(page.getByText("3 de 3")).toBeVisible();
  expect(editor.state.doc.nodeAt(1)).toMatchObject({ text: "aa", marks: [{ type: { name: "italic" } }] });
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("1 de 4")).toBeVisible();
});

test("all is replaced in one step of undo, and italics alone keep the text", async () => {
  const { editor } = await findIn(["|El mar, el mar", "# Mar"], "mar");
  await page.getByText("Colocar cursiva").click();
  await button("Reemplazar todo").click();
  await expect.element(page.getByText("Se reemplazaron 3 coincidencias.")).toBeVisible();
  expect(sceneOf(editor).join()).toContain("# Mar");
  expect(editor.state.doc.lastChild?.firstChild?.marks).toHaveLength(1);

  await page.getByPlaceholder("Reemplazar con").fill("río");
  await button("Reemplazar todo").click();
  await expect.element(page.getByText("Sin coincidencias")).toBeVisible();
  expect(sceneOf(editor)).toEqual(["El |río, el río", "# río"]);
  await userEvent.keyboard(UNDO);
  expect(editor.state.doc.textContent).toBe("El mar, el marMar");
});

test("in a book that came in as one paragraph too, the caret keeps its place", async () => {
  const [before, after] = ["mar, ".repeat(300), "mar, ".repeat(299)];
  const { editor } = await findIn([`${before}|mar, ${after}`], "mar");
  await page.getByText("Colocar cursiva").click();
  await page.getByPlaceholder("Reemplazar con").fill("océano");
  await button("Reemplazar todo").click();
  await expect.element(page.getByText("Se reemplazaron 600 coincidencias.")).toBeVisible();
  expect(sceneOf(editor)).toEqual([`${before}|mar, ${after}`.replaceAll("mar", "océano")]);
  expect(editor.state.doc.nodeAt(1)).toMatchObject({ text: "océano", marks: [{ type: { name: "italic" } }] });
  await userEvent.keyboard(UNDO);
  expect(editor.state.doc.textContent).toBe("mar, ".repeat(600));
});

test("in a small window the button that opens the options names those in use", async () => {
  await resizeWindow(720, 450);
  await findIn(["|Un faro"], "faro");
  await button("Más").click();
  await page.getByText("Palabra completa").click();
  await button("Más: Palabra completa").click();
  await expect.element(page.getByRole("checkbox")).not.toBeInTheDocument();
  await expect.element(button("Más: Palabra completa")).toHaveAttribute("aria-pressed", "true");
});

test("the same can be looked for in the whole book", async () => {
  const { getState } = await findIn(["|Un faro"], "faro");
  await page.getByText("Palabra completa").click();
  await button("En todo el proyecto…").click();
  expect(getState().replacer?.request).toMatchObject({ find: "faro", wholeWord: true, matchCase: false });
});
