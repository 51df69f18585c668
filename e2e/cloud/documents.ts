/*
 * Keeps documents in a map by path and answers reads, writes, deletions and listings over HTTP. A
 * request is first checked for its root and its right to the path; then the number of path
 * segments decides between a listing and a single document. Each write moves the document's update
 * time on, and writers can make their change depend on that time, so that a stale one is refused.
 */
import type { Account } from "./accounts";
import { refusal } from "./refusal";

export type StoredFields = Readonly<Record<string, unknown>>;

/** The document database: typed fields under paths, collections in pages. */
export function createDocuments(
  projectId: string,
  longestPage: number,
  holderOf: (request: Request) => Account | undefined,
) {
  /** By their path: "users/autor1/projects/01…". */
  const stored = new Map<string, StoredFields>();
  // Counts the writes to each path and outlives a deletion, so a document made anew never repeats
  // an earlier update time.
  const writes = new Map<string, number>();
  const root = `projects/${projectId}/databases/(default)/documents`;

  async function answer(request: Request): Promise<Response> {
    const { pathname, searchParams } = new URL(request.url);
    // Drops the empty piece and the version in front. What remains after the root is, for
    // instance, "users/autor1/projects".
    const path = pathname.split("/").slice(2).map(decodeURIComponent).join("/");
    if (!path.startsWith(root)) return refusal(404, "NOT_FOUND");
    const inside = path.slice(root.length + 1);
    if (!isAllowed(request, inside)) return refusal(403, "PERMISSION_DENIED");
    // Collections and documents alternate along a path: "users/autor1/projects" has three segments
    // and is a collection, "users/autor1" has two and is a document.
    if (inside.split("/").length % 2 === 1) return list(inside, searchParams);

    // The body is awaited before the stored document is looked up. From there to the write nothing
    // waits, so no other request can slip between check and change.
    const sent = request.method === "PATCH" ? await request.json() : {};
    const known = stored.get(inside);
    switch (request.method) {
      case "GET":
        return known ? Response.json(documentAt(inside, known)) : refusal(404, "NOT_FOUND");
      case "DELETE":
        stored.delete(inside);
        return Response.json({});
      case "PATCH": {
        const { fields } = sent;
        const seen = searchParams.get("currentDocument.updateTime");
        if (known && searchParams.get("currentDocument.exists") === "false") return refusal(409, "ALREADY_EXISTS");
        // The writer names the update time it last saw; any write since then makes the two differ.
        if (seen !== null && seen !== timeOf(inside)) return refusal(400, "FAILED_PRECONDITION");
        const mask = searchParams.getAll("updateMask.fieldPaths");
        // Without a mask the sent fields replace the whole document. With one, only the named
        // fields are taken over and the others stay.
        const changed = mask.length === 0 ? fields : { ...known, ...picked(fields, mask) };
        stored.set(inside, changed);
        writes.set(inside, (writes.get(inside) ?? 0) + 1);
        return Response.json(documentAt(inside, changed));
      }
      default:
        return refusal(405, "METHOD_NOT_ALLOWED");
    }
  }

  function list(collection: string, params: URLSearchParams): Response {
    // A missing or zero size becomes 20, and a wish for 500 is cut to the longest page, say 300.
    const size = Math.min(Number(params.get("pageSize")) || 20, longestPage);
    const mask = params.getAll("mask.fieldPaths");
    const after = params.get("pageToken") ?? "";
    const depth = collection.split("/").length + 1;
    // Only direct children count, not documents in collections further down. The token is the last
    // path of the page before, so a page starts right after it even if that document has since
    // been deleted.
    const paths = Array.from(stored.keys())
      .filter((path) => path.startsWith(`${collection}/`) && path.split("/").length === depth && path > after)
      .sort();
    if (paths.length === 0) return Response.json({});
    const page = paths.slice(0, size);
    const documents = page.map((path) => {
      const fields = stored.get(path) ?? {};
      return documentAt(path, mask.length > 0 ? picked(fields, mask) : fields);
    });
    // With five documents and a size of two the pages hold two, two and one, and the last carries
    // no token.
    return Response.json({ documents, ...(paths.length > size ? { nextPageToken: page.at(-1) } : {}) });
  }

  /** An account's own documents, and works that nobody else owns. Writing takes a confirmed address. */
  function isAllowed(request: Request, inside: string): boolean {
    const holder = holderOf(request);
    if (!holder || (request.method !== "GET" && !holder.emailVerified)) return false;
    const [area, id = ""] = inside.split("/");
    if (area === "users") return id === holder.uid;
    // The owner is read from the stored work, also for documents beneath it. A work not yet stored
    // has no owner, so any confirmed account may create it.
    const owner = stored.get(`works/${id}`)?.ownerId as { stringValue?: string } | undefined;
    return area === "works" && (!owner || owner.stringValue === holder.uid);
  }

  // The count serves as milliseconds since 1970: distinct for every write, and independent of the
  // clock.
  const timeOf = (path: string) => new Date(writes.get(path) ?? 0).toISOString();
  const documentAt = (path: string, fields: StoredFields) => ({
    name: `${root}/${path}`,
    fields,
    updateTime: timeOf(path),
  });

  return { answer, stored };
}

function picked(fields: StoredFields, names: readonly string[]): StoredFields {
  return Object.fromEntries(Object.entries(fields).filter(([name]) => names.includes(name)));
}
