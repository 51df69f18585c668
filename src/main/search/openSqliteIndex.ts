import { mkdir, rm } from "node:fs/promises";
import { dirname } from "node:path";
import type { Database } from "better-sqlite3";
import { INDEX_SCHEMA_VERSION, prepareSchema, SqliteSearchIndex } from "./sqliteSearchIndex";

/** Opens the index in a file. One that is damaged or of another version is replaced by an empty one, for it can be filled again. */
export async function openSqliteIndex(path: string): Promise<SqliteSearchIndex> {
  await mkdir(dirname(path), { recursive: true });
  const open = await loadSqlite();
  let database = tryOpen(open, path);
  if (!database) {
    for (const file of [path, `${path}-wal`, `${path}-shm`]) await rm(file, { force: true });
    database = tryOpen(open, path);
  }
  if (!database) throw new Error("No se pudo crear el índice de búsqueda.");
  return new SqliteSearchIndex(database);
}

/** Only now, because the package has to be compiled and some machines do without it. */
async function loadSqlite(): Promise<(path: string) => Database> {
  const { default: Sqlite } = await import("better-sqlite3");
  return (path) => new Sqlite(path);
}

function tryOpen(open: (path: string) => Database, path: string): Database | null {
  let database: Database | undefined;
  try {
    database = open(path);
    prepareSchema(database);
    if (isUsable(database)) return database;
  } catch {
    // Not a database, or a damaged one.
  }
  try {
    database?.close();
  } catch {
    // It is deleted all the same.
  }
  return null;
}

function isUsable(database: Database): boolean {
  database.prepare("INSERT OR IGNORE INTO meta VALUES ('schema', ?)").run(String(INDEX_SCHEMA_VERSION));
  const version = database.prepare("SELECT value FROM meta WHERE key = 'schema'").pluck().get();
  if (version !== String(INDEX_SCHEMA_VERSION)) return false;
  database.prepare("SELECT count(*) FROM docs_fts WHERE docs_fts MATCH 'x'").get();
  return database.pragma("quick_check", { simple: true }) === "ok";
}
