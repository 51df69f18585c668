import { DomainError } from "../record/errors";
import type { ImportProblem, ImportWarning } from "./importReport";

/** Why a file cannot be imported. The others go on. */
export class ImportError extends DomainError {
  override readonly name = "ImportError";
  constructor(
    readonly code: ImportProblem["code"],
    message: string,
    /** What the file holds in place of a text. */
    readonly warnings?: readonly ImportWarning[],
  ) {
    super(message);
  }
}
