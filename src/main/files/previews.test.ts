import type { ProjectService } from "@marlevo/core";
import sharp from "sharp";
import { beforeEach, expect, test } from "vitest";
import { memoryServices } from "../memoryServices.fixture";
import { loadForScreen } from "./inScreenColours";

let backEnd: ReturnType<typeof memoryServices>;
let project: ProjectService["current"];

beforeEach(async () => {
  backEnd = memoryServices();
  await backEnd.projects.create("/libros", "Faro");
  project = backEnd.projects.current;
});

/** Noise, which no format makes small. */
async function photo(width: number, height: number): Promise<Uint8Array> {
  const noise = { type: "gaussian", mean: 128, sigma: 60 } as const;
  return sharp({ create: { width, height, channels: 3, background: "teal", noise } })
    .jpeg()
    .toBuffer();
}

const sizeOf = async (bytes: Uint8Array) => {
  const { width, height } = await sharp(bytes).metadata();
  return [width, height];
};

test("a small copy is made once, and anew when it is missing or damaged", async () => {
  const { id } = await project.store.createAsset("mar.jpg", await photo(1600, 1000));
  const file = `/datos/previews/${id}.webp`;
  const first = await backEnd.loadPreview(project, id);
  expect([first.mime, await sizeOf(first.bytes)]).toEqual(["image/webp", [640, 400]]);

  const other = new Uint8Array(await sharp(first.bytes).negate().webp().toBuffer());
  await backEnd.files.writeBytesAtomic(file, other);
  expect((await backEnd.loadPreview(project, id)).bytes).toEqual(other);

  await backEnd.files.writeBytesAtomic(file, new Uint8Array(9));
  expect(await backEnd.loadPreview(project, id)).toEqual(first);
});

test("a photo in printing inks that lies in the book as it came is shown in the colours that it was made of", async () => {
  for (const width of [60, 2000]) {
    const red = sharp({ create: { width, height: width, channels: 3, background: "#c83232" } });
    const { id } = await project.store.createAsset("mar.jpg", await red.toColourspace("cmyk").jpeg().toBuffer());
    for (const { bytes } of await Promise.all([loadForScreen(project, id), backEnd.loadPreview(project, id)])) {
      expect(await sharp(bytes).metadata()).toMatchObject({ space: "srgb" });
      const [r = 0, g = 0, b = 0] = await sharp(bytes).resize(1, 1).raw().toBuffer();
      expect(Math.hypot(r - 0xc8, g - 0x32, b - 0x32)).toBeLessThan(30);
    }
  }
});

test("what is small already, or can't be read, comes as it is", async () => {
  const small = await photo(60, 40);
  const cutOff = new Uint8Array(100_000);
  cutOff.set((await photo(900, 900)).subarray(0, 100));
  for (const bytes of [small, cutOff]) {
    const { id } = await project.store.createAsset("mar.jpg", new Uint8Array(bytes));
    expect(await backEnd.loadPreview(project, id)).toEqual({ mime: "image/jpeg", bytes: new Uint8Array(bytes) });
  }
});
