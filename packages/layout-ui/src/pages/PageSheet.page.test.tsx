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
import { page } from "vitest/browser";
import { measureFlow } from "../flow/measureFlow";
import { loadFontsOf } from "../fonts/loadFontsOf";
import { PageSheet } from "./PageSheet";

test("no accent above a frame's first line is cut off, and no letter that leans out beside it", async () => {
  const words = { kind: "text", x: 23, y: 120, width: 80, height: 20, text: "É".repeat(9) } as const;
  const { bundle } = addFrame(
    reconcilePages(createLayoutBundle({ id: "libro" }), 1),
    { kind: "page", index: 0 },
    words,
  );
  await loadFontsOf(bundle.styles);
  const text = [{ text: "j", italic: true as const }, { text: "É".repeat(9) }];
  const blocks = prepareBlocks(
    { schemaVersion: 1, storyId: "s", blocks: [{ id: "a#0", type: "paragraph", text }] },
    bundle.styles,
  );
  const frames = framesOnPage(bundle, 0, measureFlow(blocks, flowPlan(bundle)));
  show(<PageSheet geometry={pageGeometry(bundle, 0)} frames={frames} number={1} imageUrl={() => null} />);
  await document.fonts.ready;

  const sheet = document.querySelector(".mlv-page") as HTMLElement;
  sheet.style.zoom = "3"; // an accent is a few pixels
  const drawn = await inkOf(sheet);
  for (const clip of document.querySelectorAll<HTMLElement>(".mlv-pframe__clip")) {
    Object.assign(clip.style, { overflow: "visible", clipPath: "none" });
  }
  const all = await inkOf(sheet);
  expect(drawn / all).toBeCloseTo(1, 2);
});

/** How many of its pixels are dark. */
async function inkOf(element: Element): Promise<number> {
  const picture = await page.elementLocator(element).screenshot({ save: false });
  const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${picture}`)).blob());
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height).getContext("2d") as OffscreenCanvasRenderingContext2D;
  canvas.drawImage(bitmap, 0, 0);
  const { data } = canvas.getImageData(0, 0, bitmap.width, bitmap.height);
  return data.filter((value, index) => index % 4 === 0 && value < 128).length;
}
