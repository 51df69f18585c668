import { randomBytes } from "node:crypto";
import sharp from "sharp";
import { expect, test } from "vitest";
import { soundPicture } from "./soundPicture";

const noise = sharp(randomBytes(120_000), { raw: { width: 200, height: 200, channels: 3 } });

test("a photo that is not sound in the middle or at its end is drawn anew, since a PDF would hold the damage", async () => {
  const whole = await noise.clone().jpeg().toBuffer();
  const half = whole.length >> 1;
  const withRubbish = Buffer.from(whole).fill(0xff, half, half + 500);
  const withoutEnd = Buffer.concat([whole.subarray(0, -2), Buffer.alloc(5000)]);
  for (const damaged of [withRubbish, withoutEnd]) {
    const photo = await soundPicture("faro.jpg", damaged);
    expect(photo).not.toBe(damaged);
    expect((await sharp(photo, { failOn: "warning" }).raw().toBuffer()).length).toBe(120_000);
  }
  const withFilm = Buffer.concat([whole, randomBytes(5000)]); // as telephones add it
  const withFilling = Buffer.concat([whole.subarray(0, 2), Buffer.from([0xff]), whole.subarray(2)]); // any mark may have it before it
  for (const sound of [withFilm, withFilling]) expect(await soundPicture("faro.jpg", sound)).toBe(sound);
});

test("a drawing comes in when the page can show it", async () => {
  const svg = (text: string) => Buffer.from(text);
  const whole = '<svg xmlns="http://www.w3.org/2000/svg"><path d="M0 0h9v9z"/></svg>';
  const old = Buffer.from(
    `<?xml version="1.0" encoding="ISO-8859-1"?>${whole.replace("<path", "<title>A\xf1o</title><path")}`,
    "latin1",
  );
  const misnamed = ["utf-16", "ansi"].map((name) => svg(`<?xml version="1.0" encoding="${name}"?>${whole}`));
  for (const sound of [svg(whole), old, ...misnamed]) expect(await soundPicture("mapa.svg", sound)).toEqual(sound);
  const endless = whole.replace(/<path.*?>/, `${"<g>".repeat(300_000)}${"</g>".repeat(300_000)}`); // read to its end it takes minutes
  const damaged = [whole.slice(0, -3), whole.replace("h9", "\0\0"), whole.replace(/ xmlns="[^"]*"/, ""), endless].map(
    svg,
  );
  for (const bytes of [...damaged, Buffer.from(whole.replace("h9", "\xf1"), "latin1")]) {
    await expect(soundPicture("mapa.svg", bytes)).rejects.toThrow("La imagen «mapa.svg» está dañada");
  }
});
