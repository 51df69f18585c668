import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { BridgeApi } from "../src/shared/bridgeApi";
import { type Author, sitDown } from "./author";
import { cloudComputer } from "./cloud/cloudComputer";
import { createStandInCloud } from "./cloud/standInCloud";
import { story } from "./story";

/** Stands in the page. */
declare const marlevo: BridgeApi;

const cloud = createStandInCloud();
let close = () => {};

beforeAll(async () => {
  cloud.accounts.add("ana@example.com", "marea alta");
  const service = await cloud.listen();
  close = service.close;
  for (const [name, value] of Object.entries(cloudComputer(service.url))) vi.stubEnv(name, value);
});
afterAll(() => {
  vi.unstubAllEnvs();
  close();
});

story(
  "an author writes on in the same book at another computer, and back at the first",
  { timeout: 180_000 },
  async ({ author }) => {
    await author.createsProject("El faro");
    await author.addsScene("Marea");
    await author.types("La marea subía.");
    await signIn(author);
    await author.page.evaluate(() => marlevo.cloudSetProjectEnabled(true));

    const folder = mkdtempSync(join(tmpdir(), "portatil-"));
    const traveller = await sitDown(folder);
    try {
      await signIn(traveller);
      traveller.willChoose(folder);
      const path = await traveller.page.evaluate(async () => {
        const projects = await marlevo.cloudListProjects();
        const [book] = projects.ok ? projects.value : [];
        const pulled = await marlevo.cloudPullProject(book?.projectId ?? "", book?.title ?? "");
        return pulled.ok ? pulled.value?.path : pulled.error.message;
      });
      expect(path).toBe(join(folder, "El faro.marlevo"));
      traveller.willChoose(path ?? "");
      await traveller.clicks("Abrir proyecto");
      await traveller.opensScene("Marea");
      await traveller.presses("Control+End");
      await traveller.types(" Nadie lo vio.");
      await traveller.addsScene("Niebla");
      await traveller.types("Llegó de noche.");
      await traveller.page.evaluate(() => marlevo.closeProject());
    } finally {
      await traveller.leaves();
      rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
    }

    await author.page.evaluate(() => marlevo.cloudSyncNow());
    await author.sees("Nadie lo vio.");
    await author.addsScene("Alba");
    await author.types("Volvió la luz.");
    await author.closesAndReopensTheApp();
    await expect.poll(author.readsOutline).toEqual(["·Marea", "·Niebla", "·Alba"]);
  },
);

async function signIn({ page }: Author): Promise<void> {
  const answer = await page.evaluate(() => marlevo.cloudSignInEmail("ana@example.com", "marea alta"));
  expect(answer).toMatchObject({ ok: true, value: { signedIn: true } });
}
