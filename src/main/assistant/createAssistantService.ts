import { appendFile } from "node:fs/promises";
import {
  ASSISTANT_MODELS,
  type AssistantConfigChange,
  type AssistantLogEntry,
  type AssistantRequest,
  type AssistantStatus,
  DEFAULT_ASSISTANT_MODEL,
  type FileSystemPort,
  fieldsOf,
  inFileOrder,
  isMissingFile,
  isRec,
  reasonOf,
  runAssistant,
  TASKS,
  toFileText,
} from "@marlevo/core";
import type { HttpFunction } from "../cloud/cloudHttp";
import type { SecretStore } from "../shell/shell";
import type { AssistantService } from "./assistantService";
import { AssistantError, isPlausibleApiKey, KEY_PREFIX, messagesApi } from "./messagesApi";

interface AssistantOptions {
  readonly fs: FileSystemPort;
  readonly secrets: SecretStore;
  readonly settingsFile: string;
  /** What left the computer: one line a request. */
  readonly logFile: string;
  readonly url: string;
  readonly http?: HttpFunction;
  readonly now?: () => Date;
}

/** The content of the settings file. */
interface AssistantSettings {
  readonly enabled: boolean;
  readonly model: string;
  /** Encrypted with the desktop's keyring; empty when there is no key. */
  readonly keyEnc: string;
  readonly keyHint: string;
}

/** The author's own key stays here, and nothing is sent while the assistant is off. */
export function createAssistantService(options: AssistantOptions): AssistantService {
  const { fs, secrets, settingsFile, logFile, url, http, now = () => new Date() } = options;
  /** Found out only when there is a key: to ask a locked keyring is to ask the author for its password. */
  let canStoreKey = true;

  async function read(): Promise<AssistantSettings> {
    const { enabled, model, keyEnc, keyHint } = fieldsOf(await readJson(fs, settingsFile));
    return {
      enabled: enabled === true,
      model: isModel(model) ? model : DEFAULT_ASSISTANT_MODEL,
      keyEnc: typeof keyEnc === "string" ? keyEnc : "",
      keyHint: typeof keyHint === "string" ? keyHint : "",
    };
  }

  function change(next: (settings: AssistantSettings) => AssistantSettings): Promise<void> {
    return inFileOrder(settingsFile, async () => {
      await fs.writeTextAtomic(settingsFile, toFileText(next(await read())));
    });
  }

  async function status(): Promise<AssistantStatus> {
    const { enabled, model, keyEnc, keyHint } = await read();
    const configured = keyEnc !== "";
    return { configured, enabled: enabled && configured, model, keyHint, canStoreKey };
  }

  async function encrypted(apiKey: unknown): Promise<Pick<AssistantSettings, "keyEnc" | "keyHint">> {
    const key = typeof apiKey === "string" ? apiKey.trim() : "";
    if (!isPlausibleApiKey(key)) {
      throw new AssistantError(`Esa clave no tiene el formato de una clave de Anthropic (empieza con ${KEY_PREFIX}).`);
    }
    canStoreKey = await secrets.available();
    if (!canStoreKey) {
      throw new AssistantError("Este equipo no puede guardar la clave de forma segura, así que no se guarda.");
    }
    return { keyEnc: await secrets.encrypt(key), keyHint: key.slice(-4) };
  }

  /** Nothing is written unless all of it can be. */
  async function configure({ apiKey, model, enabled }: AssistantConfigChange): Promise<AssistantStatus> {
    if (model !== undefined && !isModel(model)) throw new TypeError("Modelo inválido");
    const key = apiKey === undefined ? {} : await encrypted(apiKey);
    await change((settings) => ({
      ...settings,
      ...key,
      ...(model !== undefined && { model }),
      ...(enabled !== undefined && { enabled: enabled === true }),
    }));
    return status();
  }

  async function run(raw: unknown) {
    const request = sanitizeAssistantRequest(raw);
    const { enabled, model, keyEnc } = await read();
    if (!enabled || !keyEnc) throw new AssistantError("El asistente está apagado. Enciéndelo en su panel para usarlo.");
    const key = await secrets.decrypt(keyEnc).catch(() => {
      throw new AssistantError("No se pudo leer la clave guardada. Vuelve a ponerla.");
    });

    const { task, text, question = "", context = "" } = request;
    const entry = {
      at: now().toISOString(),
      task,
      chars: text.length + question.length,
      model,
      preview: (text.trim() || question.trim()).slice(0, 80),
      contextChars: context.length,
    };
    const api = messagesApi({ url, key, model, http });
    let isSent = false;
    const provider: typeof api = {
      complete(prompt) {
        isSent = true;
        return api.complete(prompt);
      },
    };
    try {
      const reply = await runAssistant(provider, request);
      if (isSent) await note({ ...entry, ok: true });
      return reply;
    } catch (error) {
      const message = reasonOf(error) || "Falló la petición.";
      if (isSent) await note({ ...entry, ok: false, error: message });
      throw error instanceof AssistantError ? error : new AssistantError(message);
    }
  }

  async function note(entry: AssistantLogEntry): Promise<void> {
    // The answer is there and the author waits for it, whatever becomes of this line.
    await appendFile(logFile, `${JSON.stringify(entry)}\n`).catch(() => {});
  }

  async function log(limit = 50): Promise<readonly AssistantLogEntry[]> {
    const text = await fs.readText(logFile).catch((error) => {
      if (isMissingFile(error)) return "";
      throw error;
    });
    return text.split("\n").flatMap(entryOf).slice(-limit).reverse();
  }

  return {
    status,
    configure,
    async clearKey() {
      await change((settings) => ({ ...settings, enabled: false, keyEnc: "", keyHint: "" }));
      return status();
    },
    run,
    log,
  };
}

/** The window's request, without whatever else it may hold. The assistant's own limits come after. */
export function sanitizeAssistantRequest(raw: unknown): AssistantRequest {
  if (!isRec(raw)) throw new TypeError("Petición inválida");
  const { text, question, title, context } = raw;
  const task = TASKS.find((known) => known === raw.task);
  if (!task) throw new TypeError("Tarea inválida");
  if (typeof text !== "string" || text.length > 80_000) throw new TypeError("Texto inválido");
  return {
    task,
    text,
    ...(typeof question === "string" && { question: question.slice(0, 2000) }),
    ...(typeof title === "string" && { title: title.slice(0, 200) }),
    ...(typeof context === "string" && { context: context.slice(0, 40_000) }),
  };
}

function isModel(id: unknown): id is string {
  return ASSISTANT_MODELS.some((model) => model.id === id);
}

async function readJson(fs: FileSystemPort, path: string): Promise<unknown> {
  try {
    return JSON.parse(await fs.readText(path));
  } catch {
    return null; // the author turns the assistant on again
  }
}

function entryOf(line: string): readonly AssistantLogEntry[] {
  try {
    const entry: unknown = JSON.parse(line);
    return isRec(entry) ? [entry as unknown as AssistantLogEntry] : [];
  } catch {
    return [];
  }
}
