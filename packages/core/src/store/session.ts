import type { ProjectManifest, RecoveryReport } from "./records";

/** What opening or creating a project gives the interface. */
export interface ProjectSession {
  /** The project folder, always with "/". */
  readonly path: string;
  readonly manifest: ProjectManifest;
  readonly recovery: RecoveryReport;
}

/** An entry of "recent-projects.json". */
export interface RecentProject {
  readonly path: string;
  readonly title: string;
  readonly openedAt: string;
  readonly series?: string;
  readonly seriesOrder?: number;
  readonly archived?: true;
}

/** One automatic copy of a scene; savedAt is when the text it holds was saved. */
export interface DocumentBackupRef {
  readonly name: string;
  readonly savedAt: string;
}

export interface LoadedImage {
  readonly mime: string;
  readonly bytes: Uint8Array;
}
