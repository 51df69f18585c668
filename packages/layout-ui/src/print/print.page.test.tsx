import { show } from "@marlevo/kit/testing";
import {
  addFrame,
  createLayoutBundle,
  flowPlan,
  framesOnPage,
  pageGeometry,
  prepareBlocks,
  reconcilePages,
} from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { measureFlow } from "../flow/measureFlow";
import { loadFontsOf } from "../fonts/loadFontsOf";
import { PageView } from "../pages/PageView";
import { linesOf } from "../text/linesOf.fixture";
import { bookPdfJob } from "./bookPdfJob";

const SENTENCE =
  "En un lugar de la Mancha —de cuyo nombre no quiero acordarme—, no ha mucho tiempo que vivía un hidalgo. ";
const PHOTO = "01ARZ3NDEKTSV4RRFFQ69G5FAV";

async function laidOutBook() {
  const photo = { kind: "image", x: -3, y: 60, width: 60, height: 80, imageAssetId: PHOTO } as const;
  const { bundle } = addFrame(
    reconcilePages(createLayoutBundle({ id: "libro" }), 4),
    { kind: "page", index: 1 },
    photo,
  );
  const blocks = Array.from({ length: 24 }, (_, index) => {
    const text = [{ text: SENTENCE.repeat(2 + (index % 5)) }, { text: "Y así fue.", italic: true as const }];
    return { id: `a#${index}`, type: "paragraph" as const, text };
  });
  await loadFontsOf(bundle.styles);
  const flow = measureFlow(prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, bundle.styles), flowPlan(bundle));
  return {
    bundle,
    flow,
    title: " El faro ",
    fonts: [{ id: PHOTO, name: "", family: 'a"\n}', weight: 0, italic: true }],
  };
}

test("lines end in print where they do on screen, though nothing else of the window is there", async () => {
  const book = await laidOutBook();
  let body = "";
  const job = await bookPdfJob(book, { from: 1, to: 2 }, null, async (markup) => {
    body += markup;
    return "páginas";
  });
  expect(job).toMatchObject({ pages: 2, sentPages: ["páginas"], suggestedName: "El faro (págs. 2-3)", widthMm: 152.4 });
  expect(job.css).toContain(
    `@font-face { font-family: "a}"; font-weight: 1; font-style: italic; src: url("mlv-asset://`,
  );
  expect(body.split(`<section class="mlv-pdf-page">`)).toHaveLength(3);
  expect(body).toContain(`src="mlv-asset://${PHOTO}"`);
  expect(job.imageSizes).toEqual({ [PHOTO]: { width: 60, height: 80 } });

  const pages = [1, 2].map((index) => (
    <PageView
      key={index}
      geometry={pageGeometry(book.bundle, index)}
      frames={framesOnPage(book.bundle, index, book.flow)}
      number={index + 1}
      imageUrl={() => null}
      zoom={1}
    />
  ));
  show(pages);
  const onScreen = linesOf(document);
  const frame = document.body.appendChild(document.createElement("iframe"));
  frame.srcdoc = `<!doctype html><style>${job.css}</style>${body}`;
  await new Promise((resolve) => frame.addEventListener("load", resolve));
  const printed = frame.contentDocument as Document;
  printed.body.getBoundingClientRect(); // asks for the faces
  await printed.fonts.ready;
  expect(linesOf(printed)).toEqual(onScreen);
  expect(onScreen.size).toBeGreaterThan(5);
});
