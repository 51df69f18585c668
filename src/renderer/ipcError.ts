import type { LockRecord } from "@marlevo/core";
import type { ErrorInfo, IpcResult } from "../shared/result";

/** A failure of the back end, told apart by its name alone. */
export class IpcError extends Error {
  declare readonly owner?: LockRecord;
  declare readonly expectedRev?: number;
  declare readonly actualRev?: number;

  constructor({ message, ...facts }: ErrorInfo) {
    super(message);
    Object.assign(this, facts);
  }
}

export function unwrap<T>(result: IpcResult<T>): T {
  if (result.ok) return result.value;
  throw new IpcError(result.error);
}
