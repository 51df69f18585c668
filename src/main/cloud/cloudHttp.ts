export type HttpFunction = typeof fetch;

export const DEFAULT_HTTP_TIMEOUT_MS = 25_000;
/** Pictures are large, and the way up is slow in many homes. */
export const ASSET_HTTP_TIMEOUT_MS = 45_000;

export interface HttpReply {
  readonly ok: boolean;
  readonly status: number;
  readonly bytes: Uint8Array;
}

/** The computer reached nobody, or the answer broke off. */
export class LostConnectionError extends Error {
  override readonly name = "LostConnectionError";
  constructor(cause: unknown) {
    super("No se pudo llegar a la nube. Verificá tu internet y volvé a intentar.", { cause });
  }
}

/** Gives the whole reply: a body that stops coming counts as much as headers that never come. */
export async function fetchWithTimeout(
  http: HttpFunction,
  url: string,
  options: RequestInit = {},
  timeoutMs = DEFAULT_HTTP_TIMEOUT_MS,
): Promise<HttpReply> {
  const timeout = AbortSignal.timeout(timeoutMs);
  const signal = options.signal ? AbortSignal.any([options.signal, timeout]) : timeout;
  try {
    const response = await http(url, { ...options, signal });
    const bytes = new Uint8Array(await untilAborted(response.arrayBuffer(), signal));
    return { ok: response.ok, status: response.status, bytes };
  } catch (cause) {
    if (options.signal?.aborted) throw options.signal.reason;
    if (!timeout.aborted) throw new LostConnectionError(cause);
    throw new Error("La conexión con la nube tardó demasiado. Verificá tu internet y volvé a intentar.", { cause });
  }
}

export function jsonOf({ bytes }: HttpReply): unknown {
  return JSON.parse(new TextDecoder().decode(bytes));
}

function untilAborted<T>(task: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    task.then(resolve, reject);
    signal.addEventListener("abort", () => reject(signal.reason), { once: true });
  });
}
