import type { SyncAssetRef, SyncRecordHeader } from "./cloudSyncPort";
import { type CloudQuota, canSyncAdditionalProject, canUploadAssetSize, evaluateQuotaUsage } from "./quota";
import type { SyncBlockedItem } from "./syncConflict";
import type { SyncedRecord, SyncState } from "./syncState";

/** Under the limit of one document in the cloud's database, with room for its other fields. */
export const MAX_RECORD_BYTES = 750_000;

export type LocalRecord = Omit<SyncRecordHeader, "deviceId"> & {
  /** False: its file is damaged. Opening it brings back a copy; until then it stays out of the sync. */
  readonly isSound: boolean;
};
export type LocalAsset = Pick<SyncAssetRef, "relPath" | "sha256" | "sizeBytes">;

export type SyncAction =
  | {
      readonly type:
        | "push-asset"
        | "pull-asset"
        | "push-record"
        | "pull-record"
        | "merge-manifest"
        | "conflict"
        | "skip-unchanged";
      readonly relPath: string;
    }
  | { readonly type: "blocked"; readonly item: SyncBlockedItem };

export interface SyncSides {
  readonly localRecords: ReadonlyMap<string, LocalRecord>;
  readonly cloudRecords: ReadonlyMap<string, SyncRecordHeader>;
  readonly localAssets: ReadonlyMap<string, LocalAsset>;
  readonly cloudAssets: ReadonlyMap<string, SyncAssetRef>;
  readonly state: SyncState;
  readonly quota: CloudQuota;
  readonly isNewCloudProject: boolean;
}

/**
 * Everything that one sync does, as a list; carrying it out decides nothing more. Nothing is ever deleted on either side:
 * deleted records travel like any other change. The outline comes last, so that it never names a scene that is still on its way.
 */
export function planSync(sides: SyncSides): readonly SyncAction[] {
  const { localRecords, cloudRecords, localAssets, cloudAssets, state, quota, isNewCloudProject } = sides;
  if (isNewCloudProject && !canSyncAdditionalProject(quota)) return [blocked(MANIFEST, "project-limit-reached")];

  let pendingBytes = 0;
  /** Whether so much more may go up; what goes up counts for all that follows. */
  function fits(bytes: number): boolean {
    const { allowed } = evaluateQuotaUsage(quota, pendingBytes + bytes);
    if (allowed) pendingBytes += bytes;
    return allowed;
  }

  function planAsset(relPath: string): SyncAction {
    const [local, cloud] = [localAssets.get(relPath), cloudAssets.get(relPath)];
    if (cloud) {
      const agreed = cloud.sha256 || state.assets[relPath]?.sha256;
      return { type: local && local.sha256 === agreed ? "skip-unchanged" : "pull-asset", relPath };
    }
    const sizeBytes = local?.sizeBytes ?? 0;
    if (!canUploadAssetSize(sizeBytes)) return blocked(relPath, "asset-too-large");
    return fits(sizeBytes) ? { type: "push-asset", relPath } : blocked(relPath, "quota-exceeded");
  }

  function planRecord(relPath: string): SyncAction {
    const [local, cloud] = [localRecords.get(relPath), cloudRecords.get(relPath)];
    if (!local) return { type: "pull-record", relPath };
    if (cloud?.sha256 === local.sha256) return { type: "skip-unchanged", relPath };
    if (!local.isSound) return blocked(relPath, "record-damaged");
    if (cloud && isChanged(cloud, state.records[relPath])) return settleTwo(local, cloud, state.records[relPath]);
    if (local.sizeBytes > MAX_RECORD_BYTES) return blocked(relPath, "record-too-large");
    const growth = Math.max(0, local.sizeBytes - (cloud?.sizeBytes ?? 0));
    return fits(growth) ? { type: "push-record", relPath } : blocked(relPath, "quota-exceeded");
  }

  /** A version of a scene from before it was divided for the cloud: its author can't make it any shorter. */
  function staysHere(relPath: string): boolean {
    const local = localRecords.get(relPath);
    return local?.kind === "snapshot" && local.sizeBytes > MAX_RECORD_BYTES && !cloudRecords.has(relPath);
  }

  const records = pathsOf(localRecords, cloudRecords).filter((path) => path !== MANIFEST && !staysHere(path));
  const hasManifest = localRecords.has(MANIFEST) || cloudRecords.has(MANIFEST);
  return [
    ...pathsOf(localAssets, cloudAssets).map(planAsset),
    ...[...records, ...(hasManifest ? [MANIFEST] : [])].map(planRecord),
  ];
}

export const MANIFEST = "project.json";

/** The cloud's text is new here. It is taken only when it can follow from the one that this device has. */
function settleTwo(local: LocalRecord, cloud: SyncRecordHeader, base: SyncedRecord | undefined): SyncAction {
  const { relPath } = local;
  if (relPath === MANIFEST) return { type: "merge-manifest", relPath };
  // Every save raises the revision. One that is no higher was written beside ours: two devices synced in the same moment.
  const follows = !isChanged(local, base) && cloud.rev > local.rev;
  return { type: follows ? "pull-record" : "conflict", relPath };
}

function isChanged(side: Pick<SyncRecordHeader, "rev" | "sha256">, base: SyncedRecord | undefined): boolean {
  return !base || side.sha256 !== base.baseSha256 || side.rev !== base.baseRev;
}

function pathsOf(local: ReadonlyMap<string, unknown>, cloud: ReadonlyMap<string, unknown>): readonly string[] {
  return [...new Set([...local.keys(), ...cloud.keys()])];
}

export function blocked(relPath: string, reason: SyncBlockedItem["reason"]): Extract<SyncAction, { type: "blocked" }> {
  const isLongScene = reason === "record-too-large" && relPath.startsWith("docs/");
  const detail = isLongScene ? `${DETAILS[reason]} Dividí la escena en dos.` : DETAILS[reason];
  return { type: "blocked", item: { relPath, reason, detail } };
}

const DETAILS: Readonly<Record<SyncBlockedItem["reason"], string>> = {
  "project-limit-reached": "Tu cuenta puede sincronizar 100 proyectos activos como máximo.",
  "asset-too-large": "El archivo supera el tamaño máximo por archivo de tu cuenta (10 MB).",
  "record-too-large": "La nube no admite archivos tan grandes.",
  "record-damaged": "El archivo está dañado en este equipo. Abrilo para recuperar su última copia.",
  "quota-exceeded": "Se alcanzó la cuota de almacenamiento en la nube.",
  "not-sent": "El archivo no llegó a la nube. Se vuelve a intentar en la próxima sincronización.",
  "not-received": "El archivo no llegó entero a este equipo. Se vuelve a intentar en la próxima sincronización.",
};
