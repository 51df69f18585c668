import type { ProjectSpellWords } from "../spellWords";
import { appHandlers } from "./appHandlers";
import type { Handlers } from "./handlers";
import { notReadyYet } from "./notReadyYet";
import { spellHandlers } from "./spellHandlers";

/** What the handlers pass the page's wishes on to. */
export interface Services {
  readonly spellWords: ProjectSpellWords;
}

/** All that the page may ask. A new service brings its family's file and takes its name out of `notReadyYet`. */
export function createHandlers({ spellWords }: Services): Handlers {
  return {
    ...appHandlers,
    ...spellHandlers(spellWords),
    ...notReadyYet(
      "project",
      "search",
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
