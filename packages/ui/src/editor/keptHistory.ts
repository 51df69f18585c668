import { isSame, type SceneContent } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { redoDepth, undoDepth } from "@tiptap/pm/history";
import { Step } from "@tiptap/pm/transform";
import { contentOfDoc } from "./docText";

// Each look at another screen closes the scene's editor. The way back through the text outlives it, for the scenes left last.

export function keepHistory(nodeId: string, { state }: Editor): void {
  kept.delete(nodeId);
  if (undoDepth(state) + redoDepth(state) === 0) return;
  kept.set(nodeId, { text: contentOfDoc(state.doc), history: Reflect.get(state, HISTORY) });
  const [oldest] = kept.keys();
  if (kept.size > MAX_SCENES && oldest !== undefined) kept.delete(oldest);
}

/** Unless the text has changed meanwhile, where the steps would land in the wrong places. */
export function bringBackHistory(nodeId: string, { state: { doc, schema, tr }, view }: Editor): void {
  const { text, history } = kept.get(nodeId) ?? {};
  if (!history || !isSame(text, contentOfDoc(doc))) return;
  for (const { items } of [history.done, history.undone]) {
    items.forEach((item) => {
      if (item.step) item.step = Step.fromJSON(schema, item.step.toJSON()); // each editor has kinds of text of its own
    });
  }
  view.dispatch(tr.setMeta(HISTORY, { historyState: history }));
}

const MAX_SCENES = 20;
const kept = new Map<string, { readonly text: SceneContent; readonly history: History }>();

/** The toolkit keeps its history in the state under this name, and takes another one from a transaction. */
const HISTORY = "history$";

/** What it leaves out of its types. */
interface History {
  readonly done: Branch;
  readonly undone: Branch;
}

interface Branch {
  readonly items: { forEach(visit: (item: { step?: Step }) => void): void };
}
