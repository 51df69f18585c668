import { InvalidProjectError, NotFoundError } from "../record/errors";
import { isId, newId, newIdAfter } from "../record/id";
import type { FileSystemPort } from "./fileSystemPort";
import type { ProjectPaths } from "./projectPaths";
import { isDocument } from "./recordKinds";
import type { DocumentRecord, SnapshotRef } from "./records";
import { readStoredJson, toFileText } from "./storedJson";

interface SnapshotsOptions {
  readonly fs: FileSystemPort;
  readonly paths: ProjectPaths;
  readonly now: () => Date;
  readonly loadDocument: (id: string) => Promise<DocumentRecord>;
}

/** The kept versions of a scene. They are never changed or removed. */
export function createSnapshots({ fs, paths, now, loadDocument }: SnapshotsOptions) {
  async function create(documentId: string, label: string | null): Promise<SnapshotRef> {
    const document = await loadDocument(documentId);
    const newest = (await idsOf(documentId)).at(-1);
    const id = newest ? newIdAfter(newest) : newId();
    const ref = { id, documentId, createdAt: now().toISOString(), rev: document.rev, label };
    await fs.writeTextAtomic(paths.snapshot(documentId, ref.id), toFileText({ ref, document }));
    return ref;
  }

  /** Oldest first, whatever the clock said when each was made. */
  async function idsOf(documentId: string): Promise<readonly string[]> {
    const names = await fs.list(paths.snapshotsDir(documentId));
    return names
      .map((name) => name.replace(/\.json$/, ""))
      .filter(isId)
      .sort();
  }

  /** Oldest first. A damaged one is left out, so that it does not hide the others. */
  async function list(documentId: string): Promise<readonly SnapshotRef[]> {
    const refs: SnapshotRef[] = [];
    for (const id of await idsOf(documentId)) {
      const snapshot = await read(documentId, id).catch(() => null);
      if (snapshot) refs.push(snapshot.ref);
    }
    return refs;
  }

  async function load(documentId: string, id: string): Promise<DocumentRecord> {
    return (await read(documentId, id)).document;
  }

  async function read(documentId: string, id: string): Promise<Snapshot> {
    const stored = await readStoredJson(fs, paths.snapshot(documentId, id));
    if (stored.state === "missing") throw new NotFoundError("snapshot", id);
    if (stored.state === "sound" && isSnapshot(stored.value)) return stored.value;
    throw new InvalidProjectError("documento con forma inesperada.");
  }

  return { create, list, load };
}

export type Snapshots = ReturnType<typeof createSnapshots>;

interface Snapshot {
  readonly ref: SnapshotRef;
  readonly document: DocumentRecord;
}

function isSnapshot(value: unknown): value is Snapshot {
  if (typeof value !== "object" || value === null || !("ref" in value && "document" in value)) return false;
  const { ref, document } = value;
  const hasTime = typeof ref === "object" && ref !== null && "createdAt" in ref && typeof ref.createdAt === "string";
  return hasTime && isDocument(document);
}
