import { readFileSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { json } from "node:stream/consumers";
import { afterAll, beforeAll, expect, vi } from "vitest";
import { keyringComputer } from "./cloud/cloudComputer";
import { story } from "./story";

interface Question {
  readonly messages: readonly [{ readonly content: string }];
}

const KEY = "sk-ant-faro_y_marea-1234";
const asked: string[] = [];

/** Stands in for the model: it corrects a tilde, and answers a question with what it was told of the world. */
const service = createServer(async (request, response) => {
  const { messages } = (await json(request)) as Question;
  const message = messages[0].content;
  asked.push(message);
  const reply = message.includes("Pregunta del autor")
    ? { answer: `Sé esto: ${/Fundió la campana[^\n]*/.exec(message)?.[0] ?? "nada"}` }
    : { summary: "Falta una tilde.", suggestions: [{ original: "apoyo", replacement: "apoyó", reason: "Es pasado." }] };
  const isKnown = request.headers["x-api-key"] === KEY && request.url === "/v1/messages";
  response.writeHead(isKnown ? 200 : 401, { "content-type": "application/json" });
  response.end(JSON.stringify({ content: [{ type: "text", text: JSON.stringify(reply) }] }));
});

beforeAll(async () => {
  await new Promise<void>((resolve) => service.listen(0, "127.0.0.1", resolve));
  vi.stubEnv("MARLEVO_ASSISTANT_URL", `http://127.0.0.1:${(service.address() as AddressInfo).port}`);
  for (const [name, value] of Object.entries(keyringComputer())) vi.stubEnv(name, value);
});
afterAll(() => {
  vi.unstubAllEnvs();
  service.close();
});

story("the assistant knows who is in the scene, and its correction is one step to undo", async ({ author }) => {
  const { page } = author;
  await author.createsProject("El faro");
  await author.clicks("Ficha de la Biblia");
  await author.types("Quell");
  await author.presses("Enter");
  const name = page.getByRole("textbox", { name: "Nombre completo", exact: true });
  await name.and(page.locator(":focus")).waitFor();
  await author.types("Fundió la campana de Ardemar.");
  await author.addsScene("Uno");
  await author.types("Quell apoyo la mano.");

  const panel = page.getByRole("region", { name: "Asistente" });
  await author.clicks("Panel de la escena");
  await panel.getByText("Asistente", { exact: true }).click();
  await panel.getByRole("textbox", { name: "Clave de API de Anthropic" }).fill(KEY);
  await panel.getByRole("checkbox").check();
  await panel.getByRole("button", { name: "Guardar y encender" }).click();

  await panel.getByRole("textbox", { name: "Pregunta sobre tu texto" }).fill("¿Quién es Quell?");
  await author.presses("Enter");
  await author.sees("Sé esto: Fundió la campana de Ardemar.");
  const answer = await panel.getByText("Sé esto").boundingBox();
  expect(answer?.y).toBeLessThan(await page.evaluate(() => innerHeight - 100));

  await panel.getByRole("button", { name: "Corregir" }).click();
  await panel.getByRole("button", { name: /^Aplicar/ }).click();
  await panel.getByText("Aplicado").waitFor();
  expect(await author.readsScene()).toEqual(["Quell apoyó la mano."]);
  await page.getByRole("textbox", { name: "Texto de la escena" }).focus();
  await author.presses("Control+z");
  expect(await author.readsScene()).toEqual(["Quell apoyo la mano."]);

  await panel.getByText("Qué se envió").click();
  await author.sees("— «¿Quién es Quell?»");
  expect(asked).toHaveLength(2);
  for (const file of ["assistant-settings.json", "assistant-log.jsonl"]) {
    expect(readFileSync(join(author.folder, "datos", file), "utf8")).not.toContain(KEY);
  }
});
