import type { ImportOptions, ProjectService } from "@marlevo/core";
import type { Dialogs } from "../shell/shell";
import type { AfterSaving } from "./afterSaving";
import type { ApprovedFolders } from "./approvedFolders";
import { expectObject, expectString } from "./checks";
import type { FamilyHandlers } from "./handlers";

interface ImportHandlersNeeds {
  readonly projects: ProjectService;
  readonly dialogs: Dialogs;
  readonly approved: ApprovedFolders;
  readonly saved: AfterSaving;
}

export function importHandlers({ projects, dialogs, approved, saved }: ImportHandlersNeeds): FamilyHandlers<"import"> {
  const expectFolder = (path: unknown) => approved.assertApprovedImportFolder(expectString(path, "Ruta"));
  return {
    "import:pick-folder": async () => {
      const title = "Elige la carpeta con tus manuscritos (solo se lee, no se modifica)";
      const folder = await dialogs.pickFolder({ title });
      if (folder !== null) approved.approveImportFolder(folder);
      return folder;
    },
    "import:scan": ([path]) => projects.current.imports.scan(expectFolder(path)),
    "import:run": ([path, options], caller) =>
      saved(
        projects.current.imports.run(
          expectFolder(path),
          sanitizeImportOptions(expectObject(options, "Opciones")),
          (progress) => caller.send("import:progress", progress),
        ),
      ),
    "import:cancel": () => {
      projects.current.imports.cancel();
      return null;
    },
  };
}

/** A clean copy: whatever is unknown or of the wrong type is left out. */
export function sanitizeImportOptions(given: Readonly<Record<string, unknown>>): ImportOptions {
  const { styles, targetFolderId, exclude, splitOverrides } = given;
  const isBoolean = ([, value]: readonly [string, unknown]) => typeof value === "boolean";
  return {
    ...((styles === "none" || styles === "recognize") && { styles }),
    ...Object.fromEntries(FLAGS.map((name) => [name, given[name]] as const).filter(isBoolean)),
    ...(typeof targetFolderId === "string" && { targetFolderId }),
    ...(Array.isArray(exclude) && { exclude: exclude.filter((path) => typeof path === "string") }),
    ...(typeof splitOverrides === "object" &&
      splitOverrides !== null && {
        splitOverrides: Object.fromEntries(Object.entries(splitOverrides).filter(isBoolean)),
      }),
  };
}

const FLAGS = ["splitByChapters", "detectChapterHeadings", "dialogueFromDash", "lore", "wrapInRootFolder"] as const;
