import {
  InvalidProjectError,
  LostFolderError,
  NotFoundError,
  ProjectLockedError,
  RevisionConflictError,
  reasonOf,
  UnknownBookError,
} from "@marlevo/core";
import type { ErrorInfo, IpcResult } from "../../shared/result";

export async function toResult<T>(task: () => T | Promise<T>): Promise<IpcResult<T>> {
  try {
    return { ok: true, value: await task() };
  } catch (error) {
    return { ok: false, error: toErrorInfo(error) };
  }
}

/** Only the names that the page tells apart cross the channels; of every other failure the author reads the message. */
export function toErrorInfo(error: unknown): ErrorInfo {
  const message = reasonOf(error);
  if (error instanceof ProjectLockedError) return { name: error.name, message, owner: error.owner };
  if (error instanceof RevisionConflictError) {
    return { name: error.name, message, expectedRev: error.expectedRev, actualRev: error.actualRev };
  }
  const isTold =
    error instanceof NotFoundError ||
    error instanceof InvalidProjectError ||
    error instanceof UnknownBookError ||
    error instanceof LostFolderError;
  if (isTold) return { name: error.name, message };
  return { name: "Error", message };
}
