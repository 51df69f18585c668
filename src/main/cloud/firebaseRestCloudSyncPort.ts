/*
 * Keeps one account's projects, text records, assets and usage figures in the cloud. Documents go
 * through the database and asset files through requestStored, and both get their token from
 * getIdToken. Each path starts with the account's uid, so an instance serves a single account.
 * What is read back is mapped to typed values with defaults, and a record that does not hold
 * together is left out. listAssets and uploadAsset share knownAssets, which saves a request for
 * each asset already described.
 */
import {
  type CloudProjectSummary,
  type CloudQuota,
  type CloudSyncPort,
  classifyRecordPath,
  cutTo,
  encodeRecordKey,
  fieldsOf,
  listOf,
  mimeForAssetExt,
  nameOfRecord,
  parseAssetBinPath,
  readRev,
  type SyncAssetRef,
  type SyncRecord,
} from "@marlevo/core";
import { ASSET_HTTP_TIMEOUT_MS, type CloudLine, type HttpReply, jsonOf, openCloudLine } from "./cloudHttp";
import {
  type CloudDocument,
  createDocumentDatabase,
  type DocumentDatabase,
  intVal,
  mapHttpError,
  nullableStrVal,
  strVal,
  typed,
} from "./documentDatabase";
import { everyPage } from "./everyPage";
import type { FirebaseConfig } from "./firebaseConfig";
import { runPool } from "./runPool";

/**
 * Everything but the payload, so that listing does not bring the text of each record. sizeBytes
 * has to stay here: without it recordFrom would measure a payload that was not asked for.
 */
const HEADER_FIELDS = ["relPath", "kind", "rev", "updatedAt", "deletedAt", "sha256", "sizeBytes", "deviceId"] as const;
const UNKNOWN_DEVICE = "desconocido";
/** Each picture's hash takes a request of its own. */
const METADATA_LANES = 8;

/** One account's books in the provider's database, and their pictures in its storage. */
export class FirebaseRestCloudSyncPort implements CloudSyncPort {
  private readonly database: DocumentDatabase;

  constructor(
    private readonly uid: string,
    private readonly getIdToken: () => Promise<string>,
    private readonly config: FirebaseConfig,
    private readonly ask: CloudLine = openCloudLine(),
    /** What is stored under an asset's name never changes, so each is described only once. */
    private readonly knownAssets = new Map<string, SyncAssetRef>(),
  ) {
    this.database = createDocumentDatabase({ config, getIdToken, ask });
  }

  async getQuota(): Promise<CloudQuota> {
    // If there is no document yet, one with zeros is written and a failure to do so is ignored.
    // The answer does not wait on a second read: the figures then come from the default of intVal.
    const document = await this.database.get(this.quotaPath, "No se pudo consultar la cuota en la nube");
    if (!document) await this.updateQuotaUsage(0, 0).catch(() => {}); // the first upload makes it too
    const { usedBytes, syncedProjectCount } = document?.fields ?? {};
    return { usedBytes: intVal(usedBytes), syncedProjectCount: intVal(syncedProjectCount) };
  }

  async updateQuotaUsage(usedBytes: number, syncedProjectCount: number): Promise<void> {
    // Usage never goes below zero: a count that works out as -5 is stored as 0.
    const usage = { usedBytes: Math.max(0, usedBytes), syncedProjectCount: Math.max(0, syncedProjectCount) };
    const action = "No se pudo actualizar la cuota en la nube";
    await this.database.write(this.quotaPath, typed(usage), action, Object.keys(usage));
  }

  async listProjects(): Promise<readonly CloudProjectSummary[]> {
    const action = "No se pudieron listar los proyectos de la nube";
    const documents = await this.database.list(["users", this.uid, "projects"], action, { pageSize: 100 });
    return documents.map(summaryFrom);
  }

  async getProject(projectId: string): Promise<CloudProjectSummary | null> {
    const document = await this.database.get(
      this.projectPath(projectId),
      "No se pudo consultar el proyecto en la nube",
    );
    return document && summaryFrom(document);
  }

  async upsertProjectSummary(summary: CloudProjectSummary): Promise<void> {
    // The fields are picked by name, so anything else the summary object carries stays out of the
    // database. The title is cut to 160 and assetBytes is kept from going negative.
    const { projectId, title, language, schemaVersion, manifestRev, updatedAt, deletedAt, lastDeviceId } = summary;
    const fields = { projectId, title: cutTo(title, 160), language, schemaVersion, manifestRev, updatedAt, deletedAt };
    await this.database.write(
      this.projectPath(projectId),
      typed({ ...fields, assetBytes: Math.max(0, summary.assetBytes), lastDeviceId }),
      "No se pudo guardar el resumen del proyecto en la nube",
    );
  }

  async listRecordHeaders(projectId: string) {
    const action = "No se pudieron listar los registros de la nube";
    const path = [...this.projectPath(projectId), "records"];
    const documents = await this.database.list(path, action, { only: HEADER_FIELDS });
    // Documents that recordFrom turns down vanish from the list. The rest are typed as whole
    // records, but their payload was not fetched and must not be taken for content.
    return documents.flatMap((document) => recordFrom(document) ?? []);
  }

  async getRecord(projectId: string, relPath: string): Promise<SyncRecord | null> {
    const action = `No se pudo leer ${nameOfRecord(relPath)} de la nube`;
    const document = await this.database.get(this.recordPath(projectId, relPath), action);
    return document && recordFrom(document);
  }

  /**
   * Writes the record only if the cloud still holds what the caller saw, with null for nothing.
   * false means that another record stands there, and the caller has to read it before trying
   * again.
   */
  async putRecord(projectId: string, record: SyncRecord, seen: SyncRecord | null): Promise<boolean> {
    const { relPath, kind, rev, updatedAt, deletedAt, sha256, sizeBytes, payload, deviceId } = record;
    // version is left out on purpose: recordFrom takes it from the document itself, not from its
    // fields.
    const fields = typed({ relPath, kind, rev, updatedAt, deletedAt, sha256, sizeBytes, payload, deviceId });
    const [path, action] = [this.recordPath(projectId, relPath), `Error al subir ${nameOfRecord(relPath)}`];
    if (await this.database.replace(path, seen, fields, action)) return true;
    // With seen given, a failed replace settles it. With null, something stands at the path: if
    // getRecord can read it, it is a record and is kept. If not, it would block this path for
    // good, so it is overwritten below.
    if (seen || (await this.getRecord(projectId, relPath))) return false;
    await this.database.write(path, fields, action); // what stands there is no record
    return true;
  }

  async listAssets(projectId: string): Promise<readonly SyncAssetRef[]> {
    // The slash at the end matters: without it, the prefix could also fit longer names that begin
    // the same way.
    const prefix = `${this.projectPath(projectId).join("/")}/assets/`;
    const pages = await everyPage(LISTING_ASSETS, async (token) => {
      // The first page is asked for with an empty token, which adds nothing to the address.
      const page = token && `&pageToken=${encodeURIComponent(token)}`;
      const reply = await this.requestStored(`?prefix=${encodeURIComponent(prefix)}${page}`);
      // Thrown here, inside the callback, so that everyPage never counts an error reply as a last
      // page without items.
      if (!reply.ok) throw mapHttpError(LISTING_ASSETS, reply.status);
      return reply;
    });
    // An item without a name becomes the text "undefined", which does not start with the prefix
    // and is skipped below.
    const names = pages.flatMap(({ items }) => listOf(items).map((item) => String(fieldsOf(item).name)));

    const assets: SyncAssetRef[] = [];
    // Assets are added as their descriptions arrive, so their order need not be that of the
    // listing.
    await runPool(names, METADATA_LANES, async (name) => {
      const relPath = `assets/${name.slice(prefix.length)}`;
      // A name made of the prefix and "foto.png" gives "assets/foto.png". Names that
      // parseAssetBinPath does not accept are passed over without an error.
      const parts = name.startsWith(prefix) ? parseAssetBinPath(relPath) : null;
      if (!parts) return;
      const asset = this.knownAssets.get(name) ?? { relPath, ...parts, ...(await this.describeAsset(name, parts.ext)) };
      // One without a hash is not remembered, so the next listing asks about it again.
      if (asset.sha256 !== "") this.knownAssets.set(name, asset);
      assets.push(asset);
    });
    return assets;
  }

  async uploadAsset(projectId: string, asset: SyncAssetRef, bytes: Uint8Array): Promise<void> {
    const name = this.assetName(projectId, asset.relPath);
    // Forgotten before the upload starts, so that even after a failed one the next listing
    // describes the asset anew.
    this.knownAssets.delete(name);
    // The hash is stored as metadata of the object, and describeAsset reads it back from there.
    // Without this header the asset would be listed with an empty sha256.
    const headers = { "Content-Type": asset.mime, "X-Goog-Meta-sha256": asset.sha256 };
    const options = { method: "POST", headers, body: Uint8Array.from(bytes) };
    const reply = await this.requestStored(
      `?uploadType=media&name=${encodeURIComponent(name)}`,
      options,
      ASSET_HTTP_TIMEOUT_MS,
    );
    if (!reply.ok) throw mapHttpError(`No se pudo subir ${nameOfRecord(asset.relPath)}`, reply.status);
  }

  async downloadAsset(projectId: string, relPath: string): Promise<Uint8Array> {
    const name = this.assetName(projectId, relPath);
    // alt=media asks for the bytes. The same address without it gives the description that
    // describeAsset reads.
    const reply = await this.requestStored(`/${encodeURIComponent(name)}?alt=media`, {}, ASSET_HTTP_TIMEOUT_MS);
    if (!reply.ok) throw mapHttpError(`No se pudo descargar ${nameOfRecord(relPath)}`, reply.status);
    return reply.bytes;
  }

  /**
   * Fills in what the storage leaves out: the type comes from the extension, and a missing date
   * becomes now. A size of "2048" is read as 2048, and one that is no number as 0.
   */
  private async describeAsset(name: string, ext: string) {
    const reply = await this.requestStored(`/${encodeURIComponent(name)}`);
    if (!reply.ok) throw mapHttpError(LISTING_ASSETS, reply.status);
    const { contentType, size, updated, metadata } = fieldsOf(jsonOf(reply));
    const { sha256 } = fieldsOf(metadata);
    return {
      mime: typeof contentType === "string" ? contentType : mimeForAssetExt(ext),
      sizeBytes: Number(size) || 0,
      sha256: typeof sha256 === "string" ? sha256 : "",
      updatedAt: typeof updated === "string" ? updated : new Date().toISOString(),
    };
  }

  /**
   * The token is asked for at each request, so a long run of them can outlast a single token.
   * options.headers must be a plain object, because a Headers instance would spread to nothing.
   * The status is left to the caller.
   */
  private async requestStored(target: string, options: RequestInit = {}, timeoutMs?: number): Promise<HttpReply> {
    const headers = { ...options.headers, Authorization: `Bearer ${await this.getIdToken()}` };
    // target is joined on as it is: it has to begin with "?" or "/" and have its parts encoded
    // already.
    const url = `${this.config.storageUrl}/v0/b/${encodeURIComponent(this.config.storageBucket)}/o${target}`;
    return this.ask(url, { ...options, headers }, timeoutMs);
  }

  /**
   * Throws for a path that is no asset's before any request is made. The name has the same form as
   * those in listAssets, so both find the same entry in knownAssets.
   */
  private assetName(projectId: string, relPath: string): string {
    const parts = parseAssetBinPath(relPath);
    if (!parts) throw new Error(`Ruta de binario inválida: ${relPath}`);
    return `${this.projectPath(projectId).join("/")}/assets/${relPath.slice(relPath.lastIndexOf("/") + 1)}`;
  }

  private get quotaPath() {
    return ["users", this.uid, "account", "quota"];
  }

  private projectPath(projectId: string) {
    return ["users", this.uid, "projects", projectId];
  }

  private recordPath(projectId: string, relPath: string) {
    return [...this.projectPath(projectId), "records", encodeRecordKey(relPath)];
  }
}

const LISTING_ASSETS = "No se pudieron listar los archivos de la nube";

/**
 * An incomplete document is still listed, with defaults in the gaps and the document's id as
 * projectId. A missing updatedAt becomes the moment of reading, so such a project looks newly
 * changed.
 */
function summaryFrom({ id, fields }: CloudDocument): CloudProjectSummary {
  return {
    projectId: strVal(fields.projectId, id),
    title: strVal(fields.title, "Proyecto sin título"),
    language: strVal(fields.language, "es"),
    schemaVersion: intVal(fields.schemaVersion, 1),
    manifestRev: intVal(fields.manifestRev, 1),
    updatedAt: strVal(fields.updatedAt, new Date().toISOString()),
    deletedAt: nullableStrVal(fields.deletedAt),
    assetBytes: intVal(fields.assetBytes),
    lastDeviceId: strVal(fields.lastDeviceId, UNKNOWN_DEVICE),
  };
}

/** null for one that lacks what a sync goes by, or whose kind is not that of its path. */
function recordFrom({ fields, version }: CloudDocument): SyncRecord | null {
  const [relPath, sha256, payload] = [strVal(fields.relPath), strVal(fields.sha256), strVal(fields.payload)];
  const kind = classifyRecordPath(relPath);
  // A record filed under one kind whose path classifies as another is refused, as is one without a
  // hash. An empty payload is no reason to refuse, since header listings come without it.
  if (kind === null || strVal(fields.kind) !== kind || sha256 === "") return null;
  return {
    relPath,
    kind,
    rev: readRev(intVal(fields.rev, 1)),
    updatedAt: strVal(fields.updatedAt, new Date().toISOString()),
    deletedAt: nullableStrVal(fields.deletedAt),
    sha256,
    sizeBytes: intVal(fields.sizeBytes, payload.length),
    payload,
    deviceId: strVal(fields.deviceId, UNKNOWN_DEVICE),
    ...(version && { version }),
  };
}
