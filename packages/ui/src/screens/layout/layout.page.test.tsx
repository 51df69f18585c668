import { Frame } from "@marlevo/kit";
import { show } from "@marlevo/kit/testing";
import { reconcilePages } from "@marlevo/layout-engine";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Novel } from "../../host/novel";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { LayoutScreen } from "./LayoutScreen";

beforeEach(() => useWorkspace.setState({ ...createInitialWorkspace(), mode: "layout" }));

const NOVEL: Novel = { "El invierno/Marea baja": ["Nadie subía ya al faro."], Suelta: ["Uno dos."] };

type Opened = Awaited<ReturnType<typeof openNovel>>;

async function openLayouts(prepare?: (opened: Opened) => Promise<void>) {
  const opened = await openNovel(NOVEL);
  await prepare?.(opened);
  show(
    <ProjectContext value={opened.controller}>
      <Frame>
        <LayoutScreen />
      </Frame>
    </ProjectContext>,
  );
  return opened;
}

const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
const sheet = page.getByRole("img", { name: "Página 1", exact: true });

test("a book is brought in a format, shown on its pages, and found again in the list", async () => {
  const { getState } = await openLayouts();
  await expect.element(page.getByText("Todavía no hay libros en Maquetar.")).toBeVisible();
  await button("Traer manuscrito…").click();
  await page.getByRole("combobox", { name: "Formato de partida" }).selectOptions("14 × 21 cm");
  await button(/^El invierno · 5 palabras/).click();
  await expect.element(sheet).toBeVisible();
  expect(document.querySelector("[data-block]")?.textContent).toBe("Nadie subía ya al faro.");
  await expect.element(page.getByRole("group", { name: "Páginas del libro" })).toHaveFocus();
  await expect.poll(() => getState().layouts[0]?.bundle.pages.length).toBe(1);

  await button("Libros").click();
  await expect.element(page.getByText("140 × 210 mm · 5 palabras")).toBeVisible();
  await button("Traer manuscrito…").click();
  await button(/^Todo el Manuscrito/).click();
  await expect.poll(() => document.querySelectorAll("[data-block]").length).toBe(2);
});

test("the format of the book changes in one step, and an emptied or unchanged measure in none", async () => {
  const { controller, getState, idOf } = await openLayouts();
  const layout = await controller.layouts.bring(idOf("El invierno"));
  const bundle = () => getState().layouts[0]?.bundle;
  await page.getByRole("tab", { name: "Libro" }).click();
  const inside = page.getByRole("textbox", { name: "Interior (encuadernación)" });
  await page.getByRole("tab", { name: "Libro" }).click();
  for (const typed of ["", "23"]) {
    await inside.fill(typed);
    await userEvent.keyboard("{Enter}");
  }
  expect(getState().history[layout?.id ?? ""]?.undo ?? []).toHaveLength(0);
  await inside.fill("15,5");
  await userEvent.keyboard("{Enter}");
  await expect.element(inside).toHaveValue("15,5");
  expect(bundle()?.masters[0]?.frames[0]?.x).toBe(15.5);
  await button("Deshacer").click();
  await expect.element(inside).toHaveValue("23");
});

test("a layout whose book went to the trash keeps its pages", async () => {
  const { getState } = await openLayouts(async ({ controller, idOf }) => {
    const layout = await controller.layouts.bring(idOf("El invierno"));
    await controller.layouts.update(layout?.id ?? "", (bundle) => reconcilePages(bundle, 3));
    controller.trash(idOf("El invierno"));
  });
  await expect.element(page.getByText("El libro está en la papelera")).toBeVisible();
  await expect.element(sheet).toBeVisible();
  expect(getState().layouts[0]?.bundle.pages).toHaveLength(3);
});
