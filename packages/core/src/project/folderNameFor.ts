import { PROJECT_FOLDER_EXTENSION } from "../store/projectPaths";

/** The folder of a project with this title, under a name that every system allows. The suffix tells it from others. */
export function folderNameFor(title: string, suffix = ""): string {
  const name = title.replace(/[<>:"/\\|?*\p{Cc}]/gu, "").replace(/^[.\s]+|[.\s]+$/g, ""); // a name that begins with a dot is hidden
  return `${name || "Proyecto"}${suffix}${PROJECT_FOLDER_EXTENSION}`;
}
