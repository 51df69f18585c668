const MIB = 1_048_576;

export const ACCOUNT_LIMITS = {
  maxSyncedProjects: 100,
  maxStorageBytes: 2048 * MIB,
  maxAssetBytes: 10 * MIB,
} as const;

const WARNING_RATIO = 0.8;

/** What the account keeps in the cloud. The bytes are only ever raised, so they are no exact figure. */
export interface CloudQuota {
  readonly usedBytes: number;
  readonly syncedProjectCount: number;
}

export interface QuotaUsage {
  readonly allowed: boolean;
  readonly ratio: number;
  readonly nearLimit: boolean;
  readonly exceeded: boolean;
  readonly remainingBytes: number;
  readonly maxBytes: number;
}

export function evaluateQuotaUsage({ usedBytes }: CloudQuota, additionalBytes = 0): QuotaUsage {
  const maxBytes = ACCOUNT_LIMITS.maxStorageBytes;
  const projected = Math.max(0, usedBytes + Math.max(0, additionalBytes));
  const ratio = projected / maxBytes;
  const exceeded = projected > maxBytes;
  return {
    allowed: !exceeded,
    ratio,
    nearLimit: !exceeded && ratio >= WARNING_RATIO,
    exceeded,
    remainingBytes: Math.max(0, maxBytes - projected),
    maxBytes,
  };
}

export function canSyncAdditionalProject({ syncedProjectCount }: CloudQuota): boolean {
  return syncedProjectCount < ACCOUNT_LIMITS.maxSyncedProjects;
}

/** An empty file is refused too: no picture is one. */
export function canUploadAssetSize(sizeBytes: number): boolean {
  return sizeBytes > 0 && sizeBytes <= ACCOUNT_LIMITS.maxAssetBytes;
}
