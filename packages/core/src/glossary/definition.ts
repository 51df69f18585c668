import { nodesIn, nodeText } from "../scene/nodeText";
import type { SceneContent } from "../scene/sceneContent";
import type { GlossaryEntry } from "./glossaryEntry";

export function isDefined(definition: SceneContent | null): definition is SceneContent {
  return linesOf(definition).length > 0;
}

/** One line for each paragraph that says something. */
export function definitionText(definition: SceneContent | null): string {
  return linesOf(definition).join("\n");
}

export function withDefinition(entry: GlossaryEntry, definition: SceneContent | null): GlossaryEntry {
  return isDefined(definition)
    ? { ...entry, definition, status: "defined" }
    : { ...entry, definition: null, status: "undefined" };
}

function linesOf(definition: SceneContent | null): string[] {
  return definition
    ? nodesIn(definition)
        .map(nodeText)
        .filter((line) => line.trim())
    : [];
}
