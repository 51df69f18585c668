import sharp from "sharp";
import { expect, test } from "vitest";
import { inScreenColours } from "./inScreenColours";

test("a photo in printing inks without a colour profile comes in with the colours it was made of, any other as it is", async () => {
  const red = sharp({ create: { width: 60, height: 40, channels: 3, background: "#c83232" } });
  const photo = await inScreenColours(await red.clone().toColourspace("cmyk").jpeg().toBuffer());
  expect(await sharp(photo).metadata()).toMatchObject({ format: "jpeg", space: "srgb", width: 60 });
  const [r = 0, g = 0, b = 0] = await sharp(photo).resize(1, 1).raw().toBuffer();
  expect(Math.max(Math.abs(r - 0xc8), Math.abs(g - 0x32), Math.abs(b - 0x32))).toBeLessThan(20);

  const known = red.clone().withIccProfile("cmyk").toColourspace("cmyk").jpeg();
  for (const bytes of await Promise.all([known, red.clone().jpeg(), red.clone().png()].map((it) => it.toBuffer()))) {
    expect(await inScreenColours(bytes)).toBe(bytes);
  }
});
