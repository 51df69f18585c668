/*
 * Keeps uploaded files in a map by name and answers uploads, downloads, metadata requests and
 * listings. Every request must stay under the folder of its holder, whose address must be
 * confirmed even for reading. An upload stores the file and then answers like a request for its
 * metadata.
 */
import type { Account } from "./accounts";
import { refusal } from "./refusal";

interface StoredObject {
  readonly bytes: Uint8Array;
  readonly contentType: string;
  readonly updated: string;
  /**
   * Taken from the uploader's header as it stands, not computed from the bytes.
   */
  readonly sha256: string | undefined;
}

/** The storage of files, under names with slashes in them. */
export function createObjects(
  bucket: string,
  longestPage: number,
  holderOf: (request: Request) => Account | undefined,
) {
  const stored = new Map<string, StoredObject>();

  async function answer(request: Request): Promise<Response> {
    const { pathname, searchParams } = new URL(request.url);
    // In "/v0/b/bucket/o/name" the slashes within the name are encoded, so it stays one piece and
    // is decoded only after the split.
    const [, , , askedBucket, , encoded] = pathname.split("/");
    if (askedBucket !== bucket) return refusal(404, "NOT_FOUND");
    const name = encoded === undefined ? searchParams.get("name") : decodeURIComponent(encoded);
    const place = name ?? searchParams.get("prefix") ?? "";
    const holder = holderOf(request);
    // The slash at the end keeps "autor1" out of the files of "autor10". A listing without a
    // prefix is refused as well.
    if (!holder?.emailVerified || !place.startsWith(`users/${holder.uid}/`)) return refusal(403, "PERMISSION_DENIED");
    if (name === null) return list(place, searchParams.get("pageToken") ?? "");

    if (request.method === "POST") {
      stored.set(name, {
        bytes: new Uint8Array(await request.arrayBuffer()),
        contentType: request.headers.get("content-type") ?? "application/octet-stream",
        updated: new Date().toISOString(),
        sha256: request.headers.get("x-goog-meta-sha256") ?? undefined,
      });
    }
    const found = stored.get(name);
    if (!found) return refusal(404, "NOT_FOUND");
    // The same address gives the content with this parameter and the description without it.
    if (searchParams.get("alt") === "media") return new Response(Uint8Array.from(found.bytes));
    const { contentType, updated, sha256, bytes } = found;
    const metadata = sha256 === undefined ? undefined : { sha256 };
    return Response.json({ name, contentType, updated, size: String(bytes.length), metadata });
  }

  function list(prefix: string, after: string): Response {
    const names = Array.from(stored.keys())
      .filter((name) => name.startsWith(prefix) && name > after)
      .sort();
    const page = names.slice(0, longestPage);
    // Undefined on the last page, and JSON then leaves the field out.
    const nextPageToken = names.length > page.length ? page.at(-1) : undefined;
    return Response.json({ items: page.map((name) => ({ name, bucket })), nextPageToken });
  }

  return { answer, stored };
}
