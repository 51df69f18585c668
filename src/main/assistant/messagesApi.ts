import { type AssistantPrompt, type AssistantProvider, type Fields, fieldsOf, listOf } from "@marlevo/core";
import { fetchWithTimeout, type HttpFunction, type HttpReply, jsonOf, LostConnectionError } from "../cloud/cloudHttp";

/** Its message is made for the author. */
export class AssistantError extends Error {
  override readonly name = "AssistantError";
}

interface MessagesApiOptions {
  /** The service's address, without a path. */
  readonly url: string;
  readonly key: string;
  readonly model: string;
  readonly http?: HttpFunction | undefined;
}

const TIMEOUT_MS = 60_000;
export const KEY_PREFIX = "sk-ant-";
const KEYS = new RegExp(`${KEY_PREFIX}[\\w-]*`, "g");
const PLAUSIBLE_KEY = new RegExp(`^${KEY_PREFIX}[A-Za-z0-9_-]{16,300}$`);

export function isPlausibleApiKey(key: string): boolean {
  return PLAUSIBLE_KEY.test(key);
}

/** One request a question: nothing is sent twice, and a long answer is waited for whole. */
export function messagesApi({ url, key, model, http = fetch }: MessagesApiOptions): AssistantProvider {
  return {
    async complete({ system, user, maxTokens, effort }: AssistantPrompt): Promise<string> {
      const reply = await fetchWithTimeout(
        http,
        `${url}/v1/messages`,
        {
          method: "POST",
          headers: { "content-type": "application/json", "x-api-key": key, "anthropic-version": "2023-06-01" },
          body: JSON.stringify({
            model,
            max_tokens: maxTokens,
            thinking: { type: model === "claude-haiku-5-5" ? "disabled" : "between_tools" },
            output_config: { effort },
            system,
            messages: [{ role: "user", content: user }],
          }),
        },
        TIMEOUT_MS,
      ).catch((cause) => {
        const isLost = cause instanceof LostConnectionError;
        throw new AssistantError(
          isLost ? "Sin conexión con el servicio del asistente." : "El servicio tardó demasiado en responder.",
        );
      });
      if (!reply.ok) throw new AssistantError(whyRefused(reply));
      return listOf(bodyOf(reply).content)
        .map(fieldsOf)
        .map(({ type, text }) => (type === "text" && typeof text === "string" ? text : ""))
        .join("");
    },
  };
}

function whyRefused(reply: HttpReply): string {
  const { status } = reply;
  if (status === 401 || status === 403) return "La clave no es válida o no tiene permiso.";
  if (status === 429) {
    return "Demasiadas peticiones o la cuenta no tiene saldo. Espera un momento y revisa tu cuenta.";
  }
  if (status >= 500) return "El servicio no responde ahora mismo.";
  const { message } = fieldsOf(bodyOf(reply).error);
  const detail = typeof message === "string" ? `: ${message.replace(KEYS, "…").slice(0, 200)}` : "";
  return `El servicio rechazó la petición (${status})${detail}.`;
}

/** One that can't be read says nothing. */
function bodyOf(reply: HttpReply): Fields {
  try {
    return fieldsOf(jsonOf(reply));
  } catch {
    return {};
  }
}
