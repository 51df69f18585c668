import { inFileOrder } from "../store/fileQueue";
import { type FileSystemPort, isMissingFile } from "../store/fileSystemPort";
import type { RecentProject } from "../store/session";
import { toFileText } from "../store/storedJson";

type Projects = readonly RecentProject[];

/** Loose projects that are not archived; a series keeps all of its books. */
const MAX_RECENT = 8;
const MAX_ARCHIVED = 100;

/** The projects that the author opened on this computer. Their series and the archive are kept nowhere else. */
export function createRecentList(fs: FileSystemPort, file: string, now = () => new Date()) {
  /** null when the file is there and cannot be read. Another program may only hold it for a moment, so it takes its time. */
  async function tryToRead(): Promise<Projects | null> {
    let failure: unknown;
    for (const waitMs of [0, 250, 500, 750]) {
      if (waitMs > 0) await new Promise((resolve) => setTimeout(resolve, waitMs));
      try {
        return parseRecent(JSON.parse(await fs.readText(file)));
      } catch (error) {
        if (isMissingFile(error)) return [];
        failure = error;
      }
    }
    await fs.writeTextAtomic(`${file}.error.log`, `${now().toISOString()} ${failure}`).catch(() => {});
    return null;
  }

  async function read(): Promise<Projects> {
    return (await tryToRead()) ?? [];
  }

  function change(edit: (list: Projects) => Projects): Promise<Projects> {
    return inFileOrder(file, async () => {
      const list = await tryToRead();
      if (!list) await fs.rename(file, `${file}.${now().getTime()}.ilegible`); // somebody may still mend it
      const changed = edit(list ?? []);
      await fs.writeTextAtomic(file, toFileText(changed));
      return changed;
    });
  }

  return { read, change };
}

export type RecentList = ReturnType<typeof createRecentList>;

/** Puts a project that was just opened first. It leaves the archive and keeps its series, also when its folder was moved. */
export function withOpened(
  list: Projects,
  opened: Pick<RecentProject, "path" | "id" | "title" | "openedAt">,
  movedFrom: readonly string[] = [],
): Projects {
  const isSame = ({ path }: RecentProject) => path === opened.path || movedFrom.includes(path);
  const before = list.find(isSame);
  const rest = list.filter((project) => !isSame(project));
  const { series, seriesOrder } = before ?? {};
  const newest = { ...opened, ...(series && { series }), ...(seriesOrder !== undefined && { seriesOrder }) };
  const active = [newest, ...rest.filter((project) => !project.archived)];
  const loose = new Set(active.filter((project) => !project.series).slice(0, MAX_RECENT));
  return [
    ...active.filter((project) => project.series || loose.has(project)),
    ...rest.filter((project) => project.archived).slice(0, MAX_ARCHIVED),
  ];
}

export function withArchived(list: Projects, path: string, archived: boolean): Projects {
  return list.map((project) => {
    if (project.path !== path) return project;
    const { archived: _, ...active } = project;
    return archived ? { ...active, archived } : active;
  });
}

function parseRecent(data: unknown): Projects {
  return Array.isArray(data) ? data.filter(isRecentProject) : [];
}

function isRecentProject(value: Partial<Record<keyof RecentProject, unknown>> | null): value is RecentProject {
  if (typeof value !== "object" || value === null) return false;
  const { path, id, title, archived, series, seriesOrder } = value;
  return (
    typeof path === "string" &&
    typeof title === "string" &&
    ["undefined", "boolean"].includes(typeof archived) &&
    ["undefined", "string"].includes(typeof id) &&
    ["undefined", "string"].includes(typeof series) &&
    ["undefined", "number"].includes(typeof seriesOrder)
  );
}
