import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeEach, expect, test } from "vitest";
import { NodeFileSystem } from "../files/nodeFileSystem";
import { createAssistantService } from "./createAssistantService";

const folder = mkdtempSync(join(tmpdir(), "marlevo-asistente-"));
const [settingsFile, logFile] = [join(folder, "assistant-settings.json"), join(folder, "assistant-log.jsonl")];
const KEY = `sk-ant-${"Ab3_".repeat(5)}`;
const request = { task: "ask", text: "", question: "¿Quién es Quell?" };

interface Sent {
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: Readonly<Record<string, unknown>>;
}

let sent: Sent[];
let answer: () => Response | Promise<Response>;
let isKeyringOpen: boolean;

const flip = async (text: string) => [...text].reverse().join("");
const service = createAssistantService({
  fs: new NodeFileSystem(),
  secrets: { available: async () => isKeyringOpen, encrypt: flip, decrypt: flip },
  settingsFile,
  logFile,
  url: "http://asistente.test",
  http: async (url, { headers, body } = {}) => {
    sent.push({ url: String(url), headers: headers as Sent["headers"], body: JSON.parse(String(body)) });
    return answer();
  },
});

beforeEach(() => {
  for (const file of [settingsFile, logFile]) rmSync(file, { force: true });
  sent = [];
  isKeyringOpen = true;
  answer = () =>
    Response.json({ content: [{ type: "thinking" }, { type: "text", text: '{"answer": "El maestro."}' }] });
});
afterAll(() => rmSync(folder, { recursive: true }));

test("the assistant asks once it is on, keeps its key to itself and notes what left the computer", async () => {
  await expect(service.run(request)).rejects.toThrow("El asistente está apagado");
  expect(await service.log()).toEqual([]);
  const status = await service.configure({ apiKey: ` ${KEY} `, model: "claude-haiku-5-5", enabled: true });
  expect(status).toEqual({
    configured: true,
    enabled: true,
    model: "claude-haiku-5-5",
    keyHint: KEY.slice(-4),
    canStoreKey: true,
  });
  expect(readFileSync(settingsFile, "utf8")).not.toContain(KEY);

  expect(await service.run(request)).toMatchObject({ answer: "El maestro." });
  expect(await service.run({ ...request, question: "Escribe la novela" })).toHaveProperty("refused");
  expect(sent).toMatchObject([
    {
      url: "http://asistente.test/v1/messages",
      headers: { "x-api-key": KEY },
      body: {
        model: "claude-haiku-5-5",
        max_tokens: 900,
        thinking: { type: "disabled" },
        output_config: { effort: "low" },
      },
    },
  ]);
  expect(await service.log()).toMatchObject([{ ok: true, chars: 16, preview: "¿Quién es Quell?", contextChars: 0 }]);

  expect(await service.clearKey()).toMatchObject({ configured: false, enabled: false, model: "claude-haiku-5-5" });
});

test.each<[string, () => Response | Promise<Response>, string]>([
  ["no connection", () => Promise.reject(new TypeError("fetch failed")), "Sin conexión con el servicio"],
  ["a wrong key", () => new Response("", { status: 401 }), "La clave no es válida"],
  ["no money", () => new Response("", { status: 429 }), "la cuenta no tiene saldo"],
  ["a fallen service", () => new Response("", { status: 503 }), "El servicio no responde"],
  [
    "a refusal that repeats the key",
    () => Response.json({ error: { message: `bad ${KEY} here` } }, { status: 400 }),
    "El servicio rechazó la petición (400): bad … here.",
  ],
])("%s is said and noted", async (_case, reply, message) => {
  await service.configure({ apiKey: KEY, enabled: true });
  answer = reply;
  await expect(service.run(request)).rejects.toThrow(message);
  expect(await service.log()).toMatchObject([{ ok: false, error: expect.stringContaining(message) }]);
  expect(readFileSync(logFile, "utf8")).not.toContain(KEY);
});

test("settings change as a whole or not at all, and damaged files read as off", async () => {
  await expect(service.configure({ apiKey: KEY, model: "otro" })).rejects.toThrow("Modelo inválido");
  await expect(service.configure({ apiKey: "sk-ant-corta" })).rejects.toThrow("no tiene el formato");
  isKeyringOpen = false;
  await expect(service.configure({ apiKey: KEY })).rejects.toThrow("no puede guardar la clave");
  expect(await service.status()).toMatchObject({ configured: false, canStoreKey: false });

  writeFileSync(settingsFile, "{");
  expect(await service.status()).toMatchObject({ configured: false, enabled: false });
  writeFileSync(logFile, '{"ok": true}\n{"at": \n\n{"ok": false}\n');
  expect(await service.log()).toEqual([{ ok: false }, { ok: true }]);
});

test.each([
  [null, "Petición inválida"],
  [{ ...request, task: "escribir" }, "Tarea inválida"],
  [{ ...request, text: "a".repeat(80_001) }, "Texto inválido"],
])("a window that asks for something else is refused", async (raw, message) => {
  await expect(service.run(raw)).rejects.toThrow(message);
});
