import {
  findQuery,
  foldText,
  type IndexedText,
  type Needle,
  type SearchHit,
  type SearchIndex,
  searchedLine,
  sensesOf,
  snippetOf,
} from "@marlevo/core";
import type { Database } from "better-sqlite3";

export const INDEX_SCHEMA_VERSION = 2;

/**
 * The full-text table holds no text of its own. It is given each one folded as we fold it, for SQLite would take «ñ» for an «n»
 * with an accent.
 */
const SCHEMA = `
  CREATE TABLE IF NOT EXISTS meta (key TEXT PRIMARY KEY, value TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS docs (id TEXT PRIMARY KEY, rev INTEGER NOT NULL, text TEXT NOT NULL);
  CREATE VIRTUAL TABLE IF NOT EXISTS docs_fts
    USING fts5(text, content='', contentless_delete=1, tokenize='unicode61 remove_diacritics 0');
`;

export function prepareSchema(database: Database): void {
  database.pragma("journal_mode = WAL");
  database.pragma("synchronous = NORMAL");
  database.exec(SCHEMA);
}

/** The index as one file outside the project. Nothing in it is unique, so it never waits for the disk. */
export class SqliteSearchIndex implements SearchIndex {
  private readonly statements;
  readonly upsert: (document: IndexedText) => void;
  readonly remove: (id: string) => void;

  constructor(private readonly database: Database) {
    const insert = database.prepare<IndexedText>("INSERT INTO docs (id, rev, text) VALUES (:id, :rev, :text)");
    const insertWords = database.prepare<[number | bigint, string]>("INSERT INTO docs_fts (rowid, text) VALUES (?, ?)");
    const remove = database.prepare<[string], number>("DELETE FROM docs WHERE id = ? RETURNING rowid").pluck();
    const removeWords = database.prepare<[number]>("DELETE FROM docs_fts WHERE rowid = ?");
    this.remove = database.transaction((id) => {
      const row = remove.get(id);
      if (row !== undefined) removeWords.run(row);
    });
    this.upsert = database.transaction((document) => {
      this.remove(document.id);
      insertWords.run(insert.run(document).lastInsertRowid, foldText(document.text));
    });
    this.statements = {
      find: database.prepare<[string], { rev: number; text: string }>("SELECT rev, text FROM docs WHERE id = ?"),
      ids: database.prepare<[], string>("SELECT id FROM docs").pluck(),
      search: database
        .prepare<[string], string>(
          `SELECT docs.id FROM docs_fts JOIN docs ON docs.rowid = docs_fts.rowid
           WHERE docs_fts MATCH ? ORDER BY bm25(docs_fts)`,
        )
        .pluck(),
    };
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
    this.database.exec("DELETE FROM docs; INSERT INTO docs_fts (docs_fts) VALUES ('delete-all')");
  }

  search(query: string): readonly SearchHit[] {
    const docIds = new Set(sensesOf(query).flatMap((sense) => this.statements.search.all(expressionOf(sense))));
    return [...docIds].map((docId) => this.hitIn(docId, query));
  }

  /** Most of it is worked out when somebody reads it: of many hits only the first are shown. */
  private hitIn(docId: string, query: string): SearchHit {
    let found: Omit<SearchHit, "docId"> | undefined;
    const hit = () => (found ??= readHit(this.textOf(docId) ?? "", query));
    return {
      docId,
      get snippet() {
        return hit().snippet;
      },
      get matches() {
        return hit().matches;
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

function readHit(text: string, query: string): Omit<SearchHit, "docId"> {
  const line = searchedLine(text);
  const { places } = findQuery(line, query) ?? { places: [] };
  return { matches: places.length, snippet: snippetOf(line, places[0]) };
}

/** Each word stands in quotes, so nothing the author types is read as an operator. */
function expressionOf(sense: readonly Needle[]): string {
  return sense.map(({ words, isOpen }) => `"${words.join(" ")}"${isOpen ? "*" : ""}`).join(" AND ");
}
