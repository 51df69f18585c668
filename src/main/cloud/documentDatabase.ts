/*
 * Talks to Firestore over its REST interface, through a line and a token source handed in at
 * creation. Each operation goes through one request helper, which builds the address and adds the
 * token; the operation then judges the status of the reply itself. Documents come back with their
 * fields still in the wire form that names each value's type. The readers at the end unpack single
 * values with a fallback, and the writer packs plain ones before they are sent.
 */
import { fieldsOf, listOf } from "@marlevo/core";
import { type CloudLine, type HttpReply, jsonOf } from "./cloudHttp";
import { everyPage } from "./everyPage";
import type { FirebaseConfig } from "./firebaseConfig";

export type TypedFields = Readonly<Record<string, unknown>>;

export interface CloudDocument {
  readonly id: string;
  readonly fields: TypedFields;
  /** Another one after each write. */
  readonly version?: string;
}

interface DatabaseNeeds {
  readonly config: FirebaseConfig;
  readonly getIdToken: () => Promise<string>;
  readonly ask: CloudLine;
}

type Path = readonly string[];

/** The provider's document database, with the paths of documents as lists of plain names. */
export function createDocumentDatabase({ config, getIdToken, ask }: DatabaseNeeds) {
  const root = `/v1/projects/${encodeURIComponent(config.projectId)}/databases/(default)/documents`;

  async function request(path: Path, method: string, query: string, fields?: TypedFields): Promise<HttpReply> {
    // Each name is encoded on its own, so a slash inside one can't open a new level: ["books",
    // "a/b"] ends in books/a%2Fb.
    const url = `${config.databaseUrl}${root}/${path.map(encodeURIComponent).join("/")}${query && `?${query}`}`;
    const headers = { Authorization: `Bearer ${await getIdToken()}` };
    if (!fields) return ask(url, { method, headers });
    const body = JSON.stringify({ fields });
    return ask(url, { method, headers: { ...headers, "Content-Type": "application/json" }, body });
  }

  return {
    /** null for a document that does not exist. */
    async get(path: Path, action: string): Promise<CloudDocument | null> {
      const reply = await request(path, "GET", "");
      if (reply.status === 404) return null;
      if (!reply.ok) throw mapHttpError(action, reply.status);
      return documentFrom(jsonOf(reply));
    },

    /** Replaces the whole document, or only the fields named. */
    async write(path: Path, fields: TypedFields, action: string, only: readonly string[] = []): Promise<void> {
      // Without names the mask is empty and Firestore replaces the whole document. With a mask, a
      // field that is named but absent from `fields` is deleted.
      const reply = await request(path, "PATCH", maskOf("updateMask", only), fields);
      if (!reply.ok) throw mapHttpError(action, reply.status);
    },

    /** Writes a document on top of the one that was `seen`. False when somebody else was faster. */
    async replace(
      path: Path,
      seen: Pick<CloudDocument, "version"> | null,
      fields: TypedFields,
      action: string,
    ): Promise<boolean> {
      // Having seen nothing is a condition too: the write then succeeds only if the document still
      // doesn't exist.
      const reply = await request(path, "PATCH", seen ? conditionOf(seen) : "currentDocument.exists=false", fields);
      if (!reply.ok && !isOvertaken(reply)) throw mapHttpError(action, reply.status);
      return reply.ok;
    },

    async list(
      path: Path,
      action: string,
      { pageSize = 300, only = [] as readonly string[] } = {},
    ): Promise<readonly CloudDocument[]> {
      const pages = await everyPage(action, async (token) => {
        // The filter drops an empty mask and a missing token, so no stray "&" gets into the query.
        const query = [`pageSize=${pageSize}`, maskOf("mask", only), token && `pageToken=${encodeURIComponent(token)}`];
        const reply = await request(path, "GET", query.filter(Boolean).join("&"));
        if (!reply.ok) throw mapHttpError(action, reply.status);
        return reply;
      });
      return pages.flatMap(({ documents }) => listOf(documents).map(documentFrom));
    },
  };
}

export type DocumentDatabase = ReturnType<typeof createDocumentDatabase>;

function documentFrom(document: unknown): CloudDocument {
  const { name, fields, updateTime } = fieldsOf(document);
  const version = typeof updateTime === "string" && { version: updateTime };
  // The greedy pattern cuts up to the last slash: ".../documents/books/b1" gives "b1". Spreading
  // `false` adds nothing, so the key `version` is absent when there is no update time.
  return { id: String(name).replace(/^.*\//, ""), fields: fieldsOf(fields), ...version };
}

function conditionOf({ version }: Pick<CloudDocument, "version">): string {
  return version ? `currentDocument.updateTime=${encodeURIComponent(version)}` : "";
}

/**
 * A lost race is an answer and not a failure. Status 400 also stands for malformed requests, so
 * the body has to name the failed precondition before it counts as one.
 */
function isOvertaken(reply: HttpReply): boolean {
  if (reply.status === 409) return true;
  return reply.status === 400 && fieldsOf(fieldsOf(jsonOf(reply)).error).status === "FAILED_PRECONDITION";
}

/**
 * Repeats the parameter for each field: "mask" with rev and title gives
 * mask.fieldPaths=rev&mask.fieldPaths=title. Names go in unencoded, so they must be plain
 * identifiers.
 */
function maskOf(parameter: string, fields: readonly string[]): string {
  return fields.map((field) => `${parameter}.fieldPaths=${field}`).join("&");
}

/** The account may not do this. The cloud doesn't say why. */
export class RefusedError extends Error {}

/**
 * Refusals get their own class, so callers can tell them from other failures without reading the
 * text.
 */
export function mapHttpError(action: string, status: number): Error {
  if (status !== 401 && status !== 403) return new Error(`${action} (HTTP ${status}).`);
  return new RefusedError(
    `${action}: permiso denegado (verificá que tu correo esté confirmado y volvé a iniciar sesión).`,
  );
}

// Values travel with their type: {"stringValue": "…"}.

export function strVal(value: unknown, fallback = ""): string {
  // A stored empty text stays empty; the fallback is for a missing value or one of another type.
  return nullableStrVal(value) ?? fallback;
}

export function nullableStrVal(value: unknown): string | null {
  const { stringValue, timestampValue } = fieldsOf(value);
  const text = stringValue ?? timestampValue;
  return typeof text === "string" ? text : null;
}

/** A stored 0 reads as the fallback too. */
export function intVal(value: unknown, fallback = 0): number {
  const { integerValue, doubleValue } = fieldsOf(value);
  // Firestore sends integers as text, hence Number: "7" gives 7, and a double of 2.6 gives 3. Text
  // that is no number becomes NaN and ends in the fallback.
  return Math.round(Number(integerValue ?? doubleValue ?? 0)) || fallback;
}

export function boolVal(value: unknown, fallback = false): boolean {
  const { booleanValue } = fieldsOf(value);
  return typeof booleanValue === "boolean" ? booleanValue : fallback;
}

/** null for a value that is no list. */
export function textsVal(value: unknown): readonly string[] | null {
  const { arrayValue } = fieldsOf(value);
  if (arrayValue === undefined) return null;
  const { values } = fieldsOf(arrayValue);
  // An empty list arrives without `values`. Entries that hold no text are dropped, so positions
  // may shift. The arrow matters: map would otherwise pass the index to strVal as its fallback.
  return Array.isArray(values) ? values.map((each) => strVal(each)).filter((text) => text !== "") : [];
}

type Plain = string | number | boolean | null | readonly string[];

export function typed(fields: Readonly<Record<string, Plain>>): TypedFields {
  return Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, typedValue(value)]));
}

function typedValue(value: Plain): TypedFields {
  if (value === null) return { nullValue: null };
  if (typeof value === "string") return { stringValue: value };
  if (typeof value === "boolean") return { booleanValue: value };
  // Numbers are stored as whole ones, in the text form Firestore expects: 2.6 is sent as "3".
  if (typeof value === "number") return { integerValue: String(Math.round(value)) };
  return { arrayValue: { values: value.map((text) => ({ stringValue: text })) } };
}
