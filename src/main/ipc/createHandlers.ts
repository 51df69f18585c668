import type { BackupManager, CopyReader, FileSystemPort, ProjectService, RecentList } from "@marlevo/core";
import type { AssistantService } from "../assistant/assistantService";
import type { Cloud } from "../cloud/createCloud";
import type { BookBuilders } from "../export/bookBuilders";
import type { LoadPreview } from "../files/previews";
import type { Press } from "../print/press";
import type { Dialogs, Folders } from "../shell/shell";
import type { ProjectSpellWords } from "../spellWords";
import { afterSaving } from "./afterSaving";
import { appHandlers } from "./appHandlers";
import { createApprovedFolders } from "./approvedFolders";
import { assistantHandlers } from "./assistantHandlers";
import { backupHandlers } from "./backupHandlers";
import { cloudHandlers, miradelaHandlers } from "./cloudHandlers";
import { exportHandlers } from "./exportHandlers";
import type { Handlers } from "./handlers";
import { importHandlers } from "./importHandlers";
import { pdfHandlers } from "./pdfHandlers";
import { projectHandlers } from "./projectHandlers";
import { recordHandlers } from "./recordHandlers";
import { searchHandlers } from "./searchHandlers";
import { spellHandlers } from "./spellHandlers";

/** What the handlers pass the page's wishes on to. */
export interface Services extends Cloud {
  readonly dialogs: Dialogs;
  readonly folders: Folders;
  readonly projects: ProjectService;
  readonly recents: RecentList;
  readonly backups: BackupManager;
  readonly copies: CopyReader;
  readonly files: FileSystemPort;
  readonly loadPreview: LoadPreview;
  readonly builders: BookBuilders;
  readonly press: Press;
  readonly spellWords: ProjectSpellWords;
  readonly assistant: AssistantService;
}

/** All that the page may ask. */
export function createHandlers(services: Services): Handlers {
  const { projects, recents, assistant, cloud, showcase, spellWords } = services;
  const needs = { ...services, approved: createApprovedFolders(recents.read), saved: afterSaving(cloud) };
  return {
    ...appHandlers,
    ...projectHandlers(needs),
    ...searchHandlers(projects),
    ...recordHandlers(needs),
    ...backupHandlers(services),
    ...spellHandlers(spellWords),
    ...assistantHandlers(assistant),
    ...cloudHandlers(needs),
    ...miradelaHandlers(showcase),
    ...importHandlers(needs),
    ...exportHandlers(services),
    ...pdfHandlers(services),
  };
}
