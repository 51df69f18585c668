import { appHandlers } from "./appHandlers";
import type { Handlers } from "./handlers";
import { notReadyYet } from "./notReadyYet";

/** All that the page may ask. A new service brings its family's file and takes its name out of `notReadyYet`. */
export function createHandlers(): Handlers {
  return {
    ...appHandlers,
    ...notReadyYet(
      "project",
      "search",
      "spell",
      "assistant",
      "backup",
      "folder",
      "export",
      "boards",
      "layouts",
      "assets",
      "fonts",
      "bookmarks",
      "notes",
      "glossary",
      "import",
      "cloud",
      "miradela",
    ),
  };
}
