import { setTimeout as wait } from "node:timers/promises";

export type HttpFunction = typeof fetch;

export const DEFAULT_HTTP_TIMEOUT_MS = 25_000;
/** Pictures are large, and the way up is slow in many homes. */
export const ASSET_HTTP_TIMEOUT_MS = 45_000;

interface LineNeeds {
  readonly http?: HttpFunction | undefined;
  /** Ends whatever is under way. */
  readonly signal?: AbortSignal | undefined;
  /** Before a request is tried again; doubled each time. */
  readonly pauseMs?: number | undefined;
}

/** The way to the cloud, for a task of any length. */
export type CloudLine = (url: string, options?: RequestInit, timeoutMs?: number) => Promise<HttpReply>;

const PAUSE_MS = 500;
const MAX_TRIES = 4;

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

/**
 * What only reads is asked again after a failure that may pass, so a long download outlives a line that breaks now and then.
 * What writes is not: its answer may have been lost after it arrived. And a computer without any line hears so at once.
 */
export function openCloudLine({ http = fetch, signal, pauseMs = PAUSE_MS }: LineNeeds = {}): CloudLine {
  let hasAnswered = false;
  return async (url, options = {}, timeoutMs) => {
    let triesLeft = options.method === undefined || options.method === "GET" ? MAX_TRIES : 1;
    for (let pause = pauseMs; ; pause *= 2) {
      try {
        const reply = await fetchWithTimeout(http, url, { ...options, signal: signal ?? null }, timeoutMs);
        hasAnswered = true;
        if (!PASSING.has(reply.status) || --triesLeft <= 0) return reply;
      } catch (error) {
        triesLeft -= error instanceof LostConnectionError ? 1 : 2; // the others wait behind one that keeps silent
        if (!hasAnswered || signal?.aborted || triesLeft <= 0) throw error;
      }
      await wait(pause, undefined, signal && { signal });
    }
  };
}

/** A service that is busy, or just being renewed. */
const PASSING: ReadonlySet<number> = new Set([408, 429, 500, 502, 503, 504]);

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
