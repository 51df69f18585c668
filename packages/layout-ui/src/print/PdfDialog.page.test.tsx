/*
 * Takes PdfDialog through two exports in a browser, one for a press and one to read, and checks
 * the focus, the texts and what reaches onExport. The export is a mock that stays pending until
 * the test calls `finish`, so the working state can be seen. The steps build on each other: the
 * second export uses the range typed for the first.
 */
import type { PdfProgress } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { PdfDialog, type PdfDialogProps, type PdfLabels } from "./PdfDialog";

/** Every text is its own name. */
const labels = new Proxy(
  {
    // These texts repeat the numbers they are given, so a mix-up between counting from 0 and from
    // 1 shows on screen.
    page: (number: number) => `page ${number}`,
    chapter: (from: number, to: number) => `chapter ${from}-${to}`,
    book: (count: number) => `book ${count}`,
    pages: (count: number) => `pages ${count}`,
    done: ({ path }: { path: string }) => `done ${path}`,
    progress: ({ printed, pages }: PdfProgress) => `${printed} of ${pages}`,
    cutOff: (pages: number[]) => `cut off ${pages}`,
    untitled: (chapters: string[]) => `untitled ${chapters}`,
    fontsMissing: (names: string[]) => `missing ${names}`,
    boldMissing: (fonts: string[]) => `artificial ${fonts}`,
  },
  { get: (texts, name: string) => Reflect.get(texts, name) ?? name },
) as unknown as PdfLabels;

test("the author chooses pages and what the press asks for, and sees where the file went", async () => {
  // Each export puts its own resolver here, so call it only after the mock has been reached.
  let finish = () => {};
  const onExport = vi.fn<PdfDialogProps["onExport"]>(async (_range, _print, onProgress) => {
    onProgress({ printed: 3, pages: 6 });
    await new Promise<void>((resolve) => {
      finish = resolve;
    });
    return { path: "/faro.pdf", pages: 6 };
  });
  const onClose = vi.fn();
  show(
    <PdfDialog
      count={120}
      active={15}
      titlePages={[0, 12, 30]}
      labels={labels}
      documentTitle="El faro"
      defaultBleedMm={3}
      cutOffPages={[2, 7, 40]}
      untitledChapters={["Epílogo"]}
      missingFonts={["Minion Pro"]}
      fontsWithoutBold={["Anton"]}
      onExport={onExport}
      onClose={onClose}
    />,
  );
  const field = (name: string) => page.getByRole("textbox", { name });
  // Page 15 lies between the titles at 12 and 30, so its chapter is 12 to 29, which reads 13-30
  // when counted from 1.
  await expect.element(page.getByRole("radio", { name: "chapter 13-30", checked: true })).toHaveFocus();
  await page.getByRole("radio", { name: "range" }).click();
  await field("from").fill("9");
  await field("to").fill("4");
  // Emptying the field must not lose the page: 9 is expected back once the bleed field has been
  // filled.
  await field("from").fill("");
  await field("bleed").fill("3,5");
  await expect.element(field("from")).toHaveValue("9");
  // 9 and 4 are put in order and become 3 to 8 from 0, six pages. Of the cut-off pages 2, 7 and 40
  // only 7 lies within, shown as 8.
  await expect.element(page.getByText("pages 6")).toBeVisible();
  await expect.element(page.getByText("cut off 8")).toBeVisible();
  await expect.element(page.getByText("untitled Epílogo")).toBeVisible();
  await expect.element(page.getByText("missing Minion Pro")).toBeVisible();
  await expect.element(page.getByText("artificial Anton")).toBeVisible();
  await page.getByRole("button", { name: "exportButton" }).click();
  await expect.element(page.getByRole("status")).toHaveTextContent("3 of 6");
  finish();
  await expect.element(page.getByRole("status")).toHaveTextContent("done /faro.pdf");
  const press = { marks: false, blackText: true, grayscale: false, imagePpi: 300, lang: "es-ES", title: "El faro" };
  expect(onExport).toHaveBeenLastCalledWith({ from: 3, to: 8 }, { ...press, bleedMm: 3.5 }, expect.any(Function));

  // Unticked, the print options arrive as null while the range stays.
  await page.getByRole("checkbox", { name: "print" }).click();
  await page.getByRole("button", { name: "exportButton" }).click();
  expect(onExport).toHaveBeenLastCalledWith({ from: 3, to: 8 }, null, expect.any(Function));
  finish();
  // Escape has to wait for this, since the dialog passes on no onClose while it works.
  await expect.element(page.getByRole("status")).toHaveTextContent("done");
  await userEvent.keyboard("{Escape}");
  expect(onClose).toHaveBeenCalledOnce();
});
