export interface BackupSettings {
  /** null: no copies outside the project folder. */
  readonly folder: string | null;
  readonly intervalMinutes: number;
  /** Copies of one project that stay in the folder. */
  readonly keep: number;
}

export type BackupRunStatus =
  | {
      readonly at: string;
      readonly ok: true;
      readonly path: string;
      readonly projectTitle: string;
      /** Files that could not be copied, by their path within the project. */
      readonly leftBehind?: readonly string[];
    }
  | { readonly at: string; readonly ok: false; readonly error: string; readonly projectTitle: string };

export interface BackupState {
  readonly settings: BackupSettings;
  readonly last: BackupRunStatus | null;
  readonly running: boolean;
  /** The settings were damaged, so the author has to choose the folder again. */
  readonly isFolderLost?: boolean;
}

/** One finished copy of the open project. */
export interface BackupCopy {
  readonly name: string;
  readonly createdAt: string;
  readonly title: string;
}

/** A scene of a copy, compared with today's text. */
export interface CopyScene {
  readonly nodeId: string;
  readonly title: string;
  readonly path: readonly string[];
  readonly words: number;
  readonly status: "same" | "changed" | "missing";
}
