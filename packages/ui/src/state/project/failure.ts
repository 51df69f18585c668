import { t } from "../../i18n/t";

/** What cannot be saved now is tried again this much later. */
export const RETRY_DELAY_MS = 3000;

/** A save that takes this long may never return, as on a network drive that hangs. */
export const LATE_SAVE_MS = 10_000;

/** Why it is late. */
export function slowDisk(): Error {
  return new Error(t("save.slowDisk"));
}

/** Classes do not cross from the back end, names do. */
export function isNamed(
  error: unknown,
  name:
    | "NotFoundError"
    | "InvalidProjectError"
    | "RevisionConflictError"
    | "ProjectLockedError"
    | "UnknownBookError"
    | "LostFolderError"
    | "BinderRuleError"
    | "LoreRuleError",
): error is Error {
  return error instanceof Error && error.name === name;
}
