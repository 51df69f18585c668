/*
 * Checks the export from two sides: what is handed over for a drawn sketch, and what the author
 * sees when saving fails. The first test renders a sketch, calls exportMap with a function that
 * only records its job, and parses the recorded body to look into it. The second goes through the
 * button of MapExport, with a bare svg for a map and a host that can't save.
 */
import { addImage, addMark, addShape, emptySketch, type PdfJob } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { createRef } from "react";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { openNovel } from "../../../state/openNovel.fixture";
import { ProjectContext } from "../../../state/useProject";
import { SketchDrawing } from "../sketch/drawing/SketchDrawing";
import { exportMap } from "./exportMap";
import { MapExport } from "./MapExport";

test("an exported map is whole: with its sea, the names too small for the screen and every picture, but no aids", async () => {
  const land = addShape(emptySketch(), {
    kind: "land",
    points: [
      [100, 100],
      [900, 100],
      [900, 900],
    ],
  });
  const town = addMark(land, { kind: "town", x: 700, y: 300, label: "Vado <Hondo>" });
  // The drawing below gets no URLs, so the address expected in the export has to come from the
  // asset id alone.
  const data = addImage(town, { assetId: "sello", x: 800, y: 400, width: 90 });
  const [sea, main] = [createRef<SVGSVGElement>(), createRef<SVGSVGElement>()];
  show(
    <SketchDrawing
      data={data}
      nameOf={({ label }) => label}
      mapOf={() => "ciudad"}
      urls={new Map()}
      sea={sea}
      map={main}
    />,
  );
  if (!main.current) throw new Error("no map");
  // Hides the names by inline style, which is where serializeMap has to undo it in its copy.
  for (const name of main.current.querySelectorAll<SVGElement>("[data-lod]")) name.style.display = "none";

  const jobs: PdfJob[] = [];
  // Answers null, as when the author chooses no file; exportMap must pass that on unchanged.
  const send = async (job: PdfJob) => {
    jobs.push(job);
    return null;
  };
  const request = { main: main.current, sea: sea.current, name: "Ardemar", format: "png", widthPx: 4000 } as const;
  expect(await exportMap({ ...request, fonts: [], send })).toBeNull();

  const [job] = jobs;
  // The sheet is 400 mm wide whatever the request says; only `pngWidthPx` follows `widthPx`.
  expect(job).toMatchObject({ widthMm: 400, heightMm: 260, pages: 1, format: "png", pngWidthPx: 4000 });
  const drawing = new DOMParser().parseFromString(job?.body ?? "", "text/html").querySelector("section > svg");
  const first = (selector: string) => drawing?.querySelector<SVGElement>(selector);
  // The sea's children are put before the map's own, and the shared outlines before those, so the
  // sea's ground is a rect that follows the defs.
  expect(first(":scope > defs ~ rect")?.getAttribute("fill")).toBe(data.sea);
  // The angle brackets come back as written only if they were escaped in the body.
  expect([first("text")?.textContent, first("text")?.style.display]).toEqual(["Vado <Hondo>", ""]);
  expect(first("image")?.getAttribute("href")).toBe("mlv-asset://sello");
  expect(first("circle, [data-item], [data-lod], [data-asset]")).toBeNull();
  expect(main.current.querySelector("circle")).not.toBeNull(); // the screen keeps them
});

test("a map that can't be saved says so, and can be saved again", async () => {
  const { controller } = await openNovel(); // its host writes no files
  const main = createRef<SVGSVGElement>();
  show(
    <ProjectContext value={controller}>
      <svg ref={main} aria-hidden="true" />
      <MapExport name="Ardemar" main={main} />
    </ProjectContext>,
  );
  const save = page.getByRole("button", { name: "Guardar como imagen PNG…" });
  await save.click();
  // The expected text stops before the reason, which comes from the error and is left open here.
  await expect.element(page.getByRole("status")).toHaveTextContent("No se pudo guardar el archivo: ");
  // Status line and lock hang on the same outcome, so an Error there has to free the button too.
  await expect.element(save).toBeEnabled();
  await expect.element(save).toHaveFocus();
});
