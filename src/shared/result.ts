import type { LockRecord } from "@marlevo/core";

/** A failure that crossed the channels: classes stay behind, their names and facts come along. */
export interface ErrorInfo {
  readonly name:
    | "ProjectLockedError"
    | "RevisionConflictError"
    | "NotFoundError"
    | "InvalidProjectError"
    | "UnknownBookError"
    | "LostFolderError"
    | "Error";
  readonly message: string;
  readonly owner?: LockRecord;
  readonly expectedRev?: number;
  readonly actualRev?: number;
}

export type IpcResult<T> = { readonly ok: true; readonly value: T } | { readonly ok: false; readonly error: ErrorInfo };
