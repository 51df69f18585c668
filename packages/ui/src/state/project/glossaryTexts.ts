import { applyGlossaryItalic, previewGlossaryItalic, type SearchResult } from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { BookChanges } from "./bookChanges";
import type { ControllerDeps } from "./controllerDeps";
import type { SceneTexts } from "./sceneTexts";

type Operations = Pick<ProjectController, "findOccurrences" | "glossaryItalic">;

/** The back end takes no more at once. */
const MAX_FORMS = 50;

/** Where the words of the glossary stand in the book, and their italics there. */
export function createGlossaryTexts(
  { host, get }: ControllerDeps,
  texts: SceneTexts,
  { changeBook }: BookChanges,
): Operations {
  return {
    async findOccurrences(forms) {
      await texts.save(); // a word is often looked up right after it was written
      const found = new Map<string, SearchResult>();
      for (let first = 0; first < forms.length; first += MAX_FORMS) {
        for (const result of await host.glossaryOccurrences(forms.slice(first, first + MAX_FORMS))) {
          const matches = result.matches + (found.get(result.nodeId)?.matches ?? 0);
          found.set(result.nodeId, { ...result, matches });
        }
      }
      return [...found.values()].sort((a, b) => b.matches - a.matches);
    },
    glossaryItalic: {
      async preview() {
        await texts.save();
        const { manifest, glossary } = get();
        return manifest ? previewGlossaryItalic(host, manifest.binder, glossary) : { total: 0, scenes: [], terms: [] };
      },
      async apply(entryIds, nodeIds) {
        return changeBook(nodeIds, (id) => {
          const { manifest, glossary } = get();
          return applyGlossaryItalic(host, manifest?.binder ?? [], glossary, entryIds, [id]);
        });
      },
    },
  };
}
