import { ASSET_EXTENSIONS } from "../assets/assetType";
import { InvalidProjectError } from "../record/errors";
import { isId } from "../record/id";
import { joinPath } from "./joinPath";

export const PROJECT_FOLDER_EXTENSION = ".marlevo";
/** Added to the name of a folder that a book is still on its way into. */
export const DOWNLOAD_EXTENSION = ".descarga";

/** The folders of a project in which each record is a file named after its id. */
export const RECORD_FOLDERS = ["docs", "notes", "bookmarks", "lore", "assets", "layout", "glossary"] as const;

export type RecordFolder = (typeof RECORD_FOLDERS)[number];

/** Every folder that a new project starts with. */
export const PROJECT_FOLDERS = [...RECORD_FOLDERS, "research", "snapshots", "imports", ".backups"] as const;

/** Marks an external copy of a project. A copy of that copy must not carry it: marked folders get pruned. */
export const BACKUP_MARKER = ".marlevo-copia.json";
/** Lies beside it and tells the next copy what has stayed the same. */
export const BACKUP_VERSIONS = ".marlevo-versiones.json";

/** What an interrupted atomic write leaves behind: the name of the file it was writing, a token and ".tmp". */
export const TEMP_FILE_PATTERN = /^(.+)\.[A-Za-z0-9]{6,}\.tmp$/s;

export type ProjectPaths = ReturnType<typeof projectPaths>;

/** Ids and extensions may come from somebody else's files, so none becomes a path before it is known to be harmless. */
export function projectPaths(root: string) {
  const at = (...names: readonly string[]) => joinPath(root, ...names);
  return {
    root,
    manifest: at("project.json"),
    manifestBackupsDir: at(".backups", "project"),
    lock: at(".lock"),
    backupsDir: at(".backups"),
    recoveredDir: at(".backups", "recovered"),
    toldLosses: at(".backups", "lost.json"),
    snapshotsRoot: at("snapshots"),
    folder: (name: (typeof PROJECT_FOLDERS)[number]) => at(name),
    document: (id: string) => at("docs", `${checkedId(id)}.json`),
    record: (folder: RecordFolder, id: string) => at(folder, `${checkedId(id)}.json`),
    recordBackupsDir: (folder: RecordFolder, id: string) => at(".backups", folder, checkedId(id)),
    assetFile: (id: string, ext: string) => at("assets", `${checkedId(id)}.${checkedExtension(ext)}`),
    snapshotsDir: (documentId: string) => at("snapshots", checkedId(documentId)),
    snapshot: (documentId: string, id: string) => at("snapshots", checkedId(documentId), `${checkedId(id)}.json`),
    importReport: (id: string) => at("imports", `informe-${checkedId(id)}.json`),
  };
}

function checkedId(id: string): string {
  if (!isId(id)) throw new InvalidProjectError(`«${id}» no es un identificador.`);
  return id;
}

function checkedExtension(ext: string): string {
  if (!ASSET_EXTENSIONS.includes(ext)) throw new InvalidProjectError(`«${ext}» no es una extensión conocida.`);
  return ext;
}
