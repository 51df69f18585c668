import { buildFtsQuery, findMatches, type IndexedText, type SearchHit, type SearchIndex } from "@marlevo/core";
import type { Database } from "better-sqlite3";

export const INDEX_SCHEMA_VERSION = 1;

/** The full-text table holds no text of its own: the triggers keep it in step with `docs`. */
const SCHEMA = `
  CREATE TABLE IF NOT EXISTS meta (key TEXT PRIMARY KEY, value TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS docs (id TEXT PRIMARY KEY, rev INTEGER NOT NULL, text TEXT NOT NULL);
  CREATE VIRTUAL TABLE IF NOT EXISTS docs_fts
    USING fts5(text, content='docs', content_rowid='rowid', tokenize='unicode61 remove_diacritics 2');
  CREATE TRIGGER IF NOT EXISTS docs_ai AFTER INSERT ON docs BEGIN
    INSERT INTO docs_fts(rowid, text) VALUES (new.rowid, new.text);
  END;
  CREATE TRIGGER IF NOT EXISTS docs_ad AFTER DELETE ON docs BEGIN
    INSERT INTO docs_fts(docs_fts, rowid, text) VALUES ('delete', old.rowid, old.text);
  END;
  CREATE TRIGGER IF NOT EXISTS docs_au AFTER UPDATE ON docs BEGIN
    INSERT INTO docs_fts(docs_fts, rowid, text) VALUES ('delete', old.rowid, old.text);
    INSERT INTO docs_fts(rowid, text) VALUES (new.rowid, new.text);
  END;
`;

export function prepareSchema(database: Database): void {
  database.pragma("journal_mode = WAL");
  database.pragma("synchronous = NORMAL");
  database.exec(SCHEMA);
}

/** The index as one file outside the project. Nothing in it is unique, so it never waits for the disk. */
export class SqliteSearchIndex implements SearchIndex {
  private readonly statements;

  constructor(private readonly database: Database) {
    this.statements = {
      upsert: database.prepare<IndexedText>(
        `INSERT INTO docs (id, rev, text) VALUES (:id, :rev, :text)
         ON CONFLICT (id) DO UPDATE SET rev = excluded.rev, text = excluded.text`,
      ),
      remove: database.prepare<[string]>("DELETE FROM docs WHERE id = ?"),
      find: database.prepare<[string], { rev: number; text: string }>("SELECT rev, text FROM docs WHERE id = ?"),
      ids: database.prepare<[], string>("SELECT id FROM docs").pluck(),
      search: database
        .prepare<[string, number], string>(
          `SELECT docs.id FROM docs_fts JOIN docs ON docs.rowid = docs_fts.rowid
           WHERE docs_fts MATCH ? ORDER BY bm25(docs_fts) LIMIT ?`,
        )
        .pluck(),
    };
  }

  upsert(document: IndexedText): void {
    this.statements.upsert.run(document);
  }

  remove(id: string): void {
    this.statements.remove.run(id);
  }

  revOf(id: string): number | null {
    return this.statements.find.get(id)?.rev ?? null;
  }

  textOf(id: string): string | null {
    return this.statements.find.get(id)?.text ?? null;
  }

  ids(): readonly string[] {
    return this.statements.ids.all();
  }

  clear(): void {
    this.database.exec("DELETE FROM docs");
  }

  search(query: string, limit = 50): readonly SearchHit[] {
    const expression = buildFtsQuery(query);
    if (expression === null) return [];
    return this.statements.search.all(expression, limit).map((docId) => this.hitIn(docId, query));
  }

  /** Most of it is worked out when somebody reads it: of many hits only the first are shown. */
  private hitIn(docId: string, query: string): SearchHit {
    let found: ReturnType<typeof findMatches> | undefined;
    const matches = () => (found ??= findMatches(this.textOf(docId) ?? "", query));
    return {
      docId,
      get snippet() {
        return matches().snippet;
      },
      get matches() {
        return matches().matches;
      },
    };
  }

  close(): void {
    try {
      this.database.close();
    } catch {
      // Whatever it still held can be read from the scenes again.
    }
  }
}
