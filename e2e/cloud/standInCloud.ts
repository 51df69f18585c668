import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { setTimeout as wait } from "node:timers/promises";
import { createAccounts } from "./accounts";
import { createDocuments } from "./documents";
import { createObjects } from "./objects";

/** What may befall a request on its way: it is lost, late, told twice, refused, or its answer breaks off or never ends. */
export type Mishap =
  | { readonly kind: "dropped" }
  | { readonly kind: "cut" }
  | { readonly kind: "stalled" }
  | { readonly kind: "late"; readonly ms: number }
  | { readonly kind: "repeated"; readonly ms: number }
  | { readonly kind: "refused"; readonly status: number };

export interface StandInOptions {
  /** Listings come in pages no longer than this, whatever the request wishes. */
  readonly longestPage?: number;
  readonly mishap?: (request: Request) => Mishap | undefined;
}

export const CLOUD_PROJECT = "nube-de-pruebas";
export const CLOUD_BUCKET = "archivos-de-pruebas";
export const CLOUD_KEY = "clave-de-pruebas";

/**
 * Stands in for the cloud's services in tests and stories: accounts, documents, stored files and the one function.
 * It keeps everything in memory and answers as those services do, down to their pages and refusals.
 */
export function createStandInCloud(options: StandInOptions = {}) {
  const { longestPage = 300 } = options;
  const accounts = createAccounts(CLOUD_KEY);
  const documents = createDocuments(CLOUD_PROJECT, longestPage, accounts.holderOf);
  const objects = createObjects(CLOUD_BUCKET, longestPage, accounts.holderOf);
  const requests: string[] = [];
  const state = { mishap: options.mishap };

  async function answer(request: Request): Promise<Response> {
    const { pathname } = new URL(request.url);
    requests.push(`${request.method} ${pathname}`);
    if (pathname.startsWith("/v1/projects/")) return documents.answer(request);
    if (pathname.startsWith("/v0/b/")) return objects.answer(request);
    return accounts.answer(request);
  }

  async function answerInWeather(request: Request): Promise<Response> {
    const mishap = state.mishap?.(request);
    switch (mishap?.kind) {
      case undefined:
        return answer(request);
      case "dropped":
        throw new TypeError("fetch failed");
      case "refused":
        return Response.json({ error: { message: "UNAVAILABLE" } }, { status: mishap.status });
      case "late":
        await wait(mishap.ms);
        return answer(request);
      case "repeated": {
        const again = request.clone();
        void wait(mishap.ms).then(() => answer(again));
        return answer(request);
      }
      case "cut":
      case "stalled":
        return unfinished(await answer(request), mishap.kind === "cut");
    }
  }

  /** In the place of the platform's `fetch`; no request leaves the process. */
  const fetch = (async (url, init) => {
    const request = new Request(url, init);
    const { signal } = request;
    signal.throwIfAborted();
    const aborted = new Promise<never>((_, reject) => {
      signal.addEventListener("abort", () => reject(signal.reason), { once: true });
    });
    return Promise.race([answerInWeather(request), aborted]);
  }) as typeof globalThis.fetch;

  return {
    fetch,
    accounts,
    documents: documents.stored,
    files: objects.stored,
    /** "METHOD /path", in the order in which they came. */
    requests,
    /** Changes what befalls the requests from now on. */
    setMishap(mishap: StandInOptions["mishap"]): void {
      state.mishap = mishap;
    },
    /** On a port of this computer, for the built application. */
    async listen(): Promise<{ readonly url: string; close(): void }> {
      const server = createServer((message, response) => void pass(message, response, answerInWeather));
      await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
      const { port } = server.address() as AddressInfo;
      return {
        url: `http://127.0.0.1:${port}`,
        close() {
          server.closeAllConnections();
          server.close();
        },
      };
    },
  };
}

export type StandInCloud = ReturnType<typeof createStandInCloud>;

/** The settings with which the application finds the stand-in. */
export function settingsOf(url: string): Readonly<Record<string, string>> {
  return {
    TINDRA_FIREBASE_API_KEY: CLOUD_KEY,
    TINDRA_FIREBASE_PROJECT_ID: CLOUD_PROJECT,
    TINDRA_FIREBASE_STORAGE_BUCKET: CLOUD_BUCKET,
    TINDRA_FIREBASE_IDENTITY_URL: url,
    TINDRA_FIREBASE_TOKEN_URL: url,
    TINDRA_FIREBASE_DATABASE_URL: url,
    TINDRA_FIREBASE_STORAGE_URL: url,
    TINDRA_FIREBASE_FUNCTIONS_URL: `${url}/functions`,
    TINDRA_FIREBASE_RETURN_URL: `${url}/vuelta`,
  };
}

/** The headers come, and then half of the body. */
function unfinished(response: Response, breaksOff: boolean): Response {
  const body = new ReadableStream({
    async start(controller) {
      const bytes = new Uint8Array(await response.arrayBuffer());
      controller.enqueue(bytes.slice(0, Math.max(1, bytes.length / 2)));
      if (breaksOff) controller.error(new TypeError("terminated"));
    },
  });
  return new Response(body, { status: response.status, headers: response.headers });
}

async function pass(
  message: IncomingMessage,
  response: ServerResponse,
  answer: (request: Request) => Promise<Response>,
): Promise<void> {
  try {
    const chunks: Buffer[] = [];
    for await (const chunk of message) chunks.push(chunk);
    const hasBody = message.method !== "GET" && message.method !== "HEAD";
    const answered = await answer(
      new Request(`http://${message.headers.host}${message.url}`, {
        method: message.method ?? "GET",
        headers: new Headers(message.headers as Record<string, string>),
        body: hasBody ? Buffer.concat(chunks) : null,
      }),
    );
    response.writeHead(answered.status, Object.fromEntries(answered.headers));
    if (answered.body) for await (const piece of answered.body) response.write(piece);
    response.end();
  } catch {
    response.destroy();
  }
}
