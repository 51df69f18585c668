import { APP_URL } from "../../../shared/appUrl";
import type { Session } from "./session";

export interface Resource {
  readonly mime: string;
  readonly bytes: Uint8Array;
}

/** Gives what lies at a path below the application's address; null when nothing does. */
export type FindResource = (path: string) => Promise<Resource | null>;

/**
 * The page may scroll, write and work as it likes, but the engine itself refuses it new windows.
 * What it may load is said by the page's own policy.
 */
const SANDBOX = "sandbox allow-scripts allow-same-origin allow-modals allow-forms";

/**
 * Answers every request to the application's address from inside, the workers' too: no port is opened.
 * A request for any other document is refused, so the browser can show nothing else than these and what lies below `ownFolder`.
 */
export async function serveOrigin(browser: Session, find: FindResource, ownFolder?: string): Promise<void> {
  browser.on("Fetch.requestPaused", async ({ requestId, request }) => {
    if (ownFolder && request.url.startsWith(`${ownFolder}/`)) {
      return browser.send("Fetch.continueRequest", { requestId }).catch(() => {});
    }
    const url = new URL(request.url);
    if (url.origin !== new URL(APP_URL).origin) {
      // "Aborted" leaves the window at the page that it shows; any other reason would show an error instead.
      return browser.send("Fetch.failRequest", { requestId, errorReason: "Aborted" }).catch(() => {});
    }
    const resource = await findSafely(find, url.pathname);
    const { mime, bytes } = resource ?? { mime: "text/plain", bytes: new Uint8Array() };
    await browser
      .send("Fetch.fulfillRequest", {
        requestId,
        responseCode: resource ? 200 : 404,
        responseHeaders: [
          { name: "Content-Type", value: mime },
          { name: "Content-Security-Policy", value: SANDBOX },
          // A document printed from a file takes its fonts from here.
          { name: "Access-Control-Allow-Origin", value: "*" },
        ],
        body: Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length).toString("base64"),
      })
      .catch(() => {}); // The page has gone meanwhile.
  });
  await browser.send("Fetch.enable", {
    patterns: [{ urlPattern: `${APP_URL}*` }, { urlPattern: "*", resourceType: "Document" }],
  });
}

/** A missing file, or a path that can't be read, is simply not there. */
async function findSafely(find: FindResource, encodedPath: string): Promise<Resource | null> {
  try {
    return await find(decodeURIComponent(encodedPath));
  } catch {
    return null;
  }
}
