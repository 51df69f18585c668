import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { openSqliteIndex } from "./openSqliteIndex";

/** The package has to be compiled where it is installed; the application does without it too. */
const sqlite = await import("better-sqlite3").then(
  ({ default: Sqlite }) => Sqlite,
  () => null,
);

let folder: string;
let file: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "marlevo-index-"));
  file = join(folder, "indexes", "libro.sqlite");
});
afterEach(() => rmSync(folder, { recursive: true }));

test.skipIf(!sqlite)(
  "the index finds words by their beginning and phrases whole, without case and accents",
  async () => {
    const index = await openSqliteIndex(file);
    index.upsert({ id: "a", rev: 1, text: "El dragón duerme.\nLa torre, alta." });
    index.upsert({ id: "b", rev: 1, text: "Dragones, dragones y más DRAGONES" });
    index.upsert({ id: "c", rev: 1, text: "Querido Андрей, una un\u0303a" });
    const find = (query: string) => index.search(query).map(({ docId, matches }) => `${docId}${matches}`);
    expect(find("dragon")).toEqual(["a1", "b3"]); // the whole word first
    expect(find('"la torre alta" duerme')).toEqual(["a1"]);
    expect(find('"андрей" uña')).toEqual(["c1"]);
    expect(find("unas")).toEqual([]);
    expect(find("¿…?")).toEqual([]);
    expect(index.search("torre")[0]?.snippet).toBe("El dragón duerme. La \u0001torre\u0002, alta.");

    index.upsert({ id: "b", rev: 2, text: "Ninguno" });
    index.remove("a");
    index.close();
    const reopened = await openSqliteIndex(file);
    expect(reopened.search("dragon")).toEqual([]);
    expect([reopened.ids(), reopened.revOf("b"), reopened.textOf("a")]).toEqual([["b", "c"], 2, null]);
    reopened.clear();
    expect(reopened.search("ninguno")).toEqual([]);
    reopened.close();
  },
);

test.skipIf(!sqlite).each([
  ["is no database", () => writeFileSync(file, "x".repeat(5000))],
  [
    "has another version",
    () => sqlite?.(file).exec("CREATE TABLE meta (key, value); INSERT INTO meta VALUES ('schema', '1')"),
  ],
])("a file that %s is replaced by an empty index", async (_what, damage) => {
  mkdirSync(join(folder, "indexes"));
  damage();
  const index = await openSqliteIndex(file);
  index.upsert({ id: "a", rev: 1, text: "faro" });
  expect(index.search("faro")).toHaveLength(1);
  index.close();
  expect(readdirSync(join(folder, "indexes"))).toEqual(["libro.sqlite"]);
});
