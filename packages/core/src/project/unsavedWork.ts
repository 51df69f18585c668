import { InvalidProjectError } from "../record/errors";
import { fieldsOf } from "../record/storedValues";
import { inFileOrder } from "../store/fileQueue";
import type { FileSystemPort } from "../store/fileSystemPort";
import { joinPath } from "../store/joinPath";
import { isDocument, isManifest } from "../store/recordKinds";
import type { ProjectManifest } from "../store/records";
import type { UnsavedText, UnsavedWork } from "../store/session";
import { readStoredJson, toFileText } from "../store/storedJson";
import { mergeManifests } from "../sync/mergeManifests";

/**
 * What the disk of a project refused, on the computer's own until that project takes it after all: a file for each project,
 * wherever its folder is by then.
 */
export function createUnsavedWork(fs: FileSystemPort, folder: string) {
  const fileOf = (projectId: string) => joinPath(folder, `${projectId}.json`);

  async function readFile(projectId: string): Promise<StoredWork | null> {
    const stored = await readStoredJson(fs, fileOf(projectId));
    if (stored.state === "missing") return null;
    if (stored.state === "damaged") throw stored.cause;
    if (!isStoredWork(stored.value)) throw new InvalidProjectError("texto sin guardar con forma inesperada.");
    return stored.value;
  }

  /** `base` is the outline that the window had from the disk. */
  function keep(work: UnsavedWork, base: ProjectManifest): Promise<void> {
    const file = fileOf(base.id);
    return inFileOrder(file, async () => {
      if (isUnsaved(work)) await fs.writeTextAtomic(file, toFileText({ ...work, base }));
      else await fs.remove(file);
    });
  }

  return {
    keep,
    /** Its outline with all that `onDisk` has of its own. */
    async read(onDisk: ProjectManifest): Promise<UnsavedWork | null> {
      const work = await readFile(onDisk.id);
      if (!work) return null;
      const { base, outline: local, ...others } = work;
      const merged = local && mergeManifests({ base, local, cloud: onDisk }).merged;
      return { ...others, outline: merged && { ...merged, rev: onDisk.rev } };
    },
    /** The text of this scene reached the disk another way, or there is a later one. */
    async renewText(nodeId: string, text: UnsavedText | null, base: ProjectManifest): Promise<void> {
      const work = (await readFile(base.id)) ?? { ...NOTHING_UNSAVED, base };
      const others = work.texts.filter(({ record }) => record.id !== nodeId);
      await keep({ ...work, texts: text ? [...others, text] : others }, work.base);
    },
  };
}

/** Whether there is anything in it. */
export function isUnsaved({ outline, texts, records }: UnsavedWork): boolean {
  return outline !== null || [texts, ...Object.values(records)].some((list) => list.length > 0);
}

export type UnsavedWorkFiles = ReturnType<typeof createUnsavedWork>;

const NOTHING_UNSAVED: UnsavedWork = { outline: null, texts: [], records: {} };

interface StoredWork extends UnsavedWork {
  readonly base: ProjectManifest;
}

function isStoredWork(value: unknown): value is StoredWork {
  const { base, outline, texts, records } = fieldsOf(value);
  const isText = (text: unknown) => {
    const { record, written } = fieldsOf(text);
    return isDocument(record) && [record.content, written].every((content) => Array.isArray(fieldsOf(content).content));
  };
  const areLists = Object.values(fieldsOf(records)).every(Array.isArray);
  const isOutline = outline === null || isManifest(outline);
  return isManifest(base) && isOutline && Array.isArray(texts) && texts.every(isText) && areLists;
}
