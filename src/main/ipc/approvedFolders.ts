import type { RecentProject } from "@marlevo/core";

/**
 * The page names folders by their path, so a path counts only when the author chose that folder
 * in one of the back end's own dialogs, or when it stands in the recent list. Approval lasts for the run.
 */
export interface ApprovedFolders {
  approveProject(path: string): void;
  approveProjects(list: readonly RecentProject[]): void;
  assertApprovedProjectPath(path: string): Promise<string>;
  approveImportFolder(path: string): void;
  assertApprovedImportFolder(path: string): string;
}

export function createApprovedFolders(readRecent: () => Promise<readonly RecentProject[]>): ApprovedFolders {
  const projects = new Set<string>();
  const importFolders = new Set<string>();

  const approveProject = (path: string) => void projects.add(normalizeApprovedPath(path));
  const approveProjects = (list: readonly RecentProject[]) => {
    for (const { path } of list) approveProject(path);
  };

  return {
    approveProject,
    approveProjects,
    async assertApprovedProjectPath(path) {
      const key = normalizeApprovedPath(path);
      if (!projects.has(key)) approveProjects(await readRecent());
      if (projects.has(key)) return path;
      throw new Error("Ruta de proyecto no autorizada. Elegila desde el diálogo de abrir proyecto.");
    },
    approveImportFolder: (path) => void importFolders.add(normalizeApprovedPath(path)),
    assertApprovedImportFolder(path) {
      if (importFolders.has(normalizeApprovedPath(path))) return path;
      throw new Error("Carpeta de importación no autorizada. Elegila primero desde el diálogo.");
    },
  };
}

/** Only Windows separates folders with "\"; elsewhere it may be part of a name. */
export function normalizeApprovedPath(path: string, platform: NodeJS.Platform = process.platform): string {
  const slashed = platform === "win32" ? path.replaceAll("\\", "/") : path;
  return slashed.replace(/\/+$/, "");
}
