import type { EntityMeta } from "../record/entityMeta";
import type { SceneContent } from "../scene/sceneContent";

export interface GlossaryEntry extends EntityMeta {
  readonly term: string;
  /** Other forms of the word, in the author's order. */
  readonly aliases: readonly string[];
  /** null whenever it holds no text. */
  readonly definition: SceneContent | null;
  readonly status: "undefined" | "defined";
  readonly category?: string;
  readonly firstSeen?: { readonly docId: string };
  /** Marks in the text keep the old id, so merged entries stay and point to the surviving one. */
  readonly mergedInto?: string;
  /** The ficha linked to this word. */
  readonly bibleNodeId?: string;
}
