/*
 * Follows one small sketch from the screen to the job that exportMap hands over. It has a land, a
 * labelled town and a picture, so that shapes, texts and images are all put to the test. The names
 * are hidden before the export, the recorded body is parsed and queried, and at the end the
 * rendered map is checked again, because exporting must change only its copy.
 */
import { addImage, addMark, addShape, emptySketch, type PdfJob } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { createRef } from "react";
import { expect, test } from "vitest";
import { SketchDrawing } from "../sketch/drawing/SketchDrawing";
import { exportMap } from "./exportMap";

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
  // Narrows the type for the lines below, and ends the test early if the drawing did not mount.
  if (!main.current) throw new Error("no map");
  for (const name of main.current.querySelectorAll<SVGElement>("[data-lod]")) name.style.display = "none";

  const jobs: PdfJob[] = [];
  const send = async (job: PdfJob) => {
    jobs.push(job);
    return null;
  };
  // `as const` keeps the format the literal "png"; as a plain string it would not fit
  // MapExportRequest.
  const request = { main: main.current, sea: sea.current, name: "Ardemar", format: "png", widthPx: 4000 } as const;
  expect(await exportMap({ ...request, fonts: [], send })).toBeNull();

  const [job] = jobs;
  expect(job).toMatchObject({ widthMm: 400, heightMm: 260, pages: 1, format: "png", pngWidthPx: 4000 });
  const drawing = new DOMParser().parseFromString(job?.body ?? "", "text/html").querySelector("section > svg");
  const first = (selector: string) => drawing?.querySelector<SVGElement>(selector);
  expect(first(":scope > defs ~ rect")?.getAttribute("fill")).toBe(data.sea);
  expect([first("text")?.textContent, first("text")?.style.display]).toEqual(["Vado <Hondo>", ""]);
  // A picture is named by its asset, not by a URL of the window.
  expect(first("image")?.getAttribute("href")).toBe("mlv-asset://sello");
  expect(first("circle, [data-item], [data-lod], [data-asset]")).toBeNull();
  expect(main.current.querySelector("circle")).not.toBeNull(); // the screen keeps them
});
