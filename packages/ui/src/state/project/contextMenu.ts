import type { ContextMenuAnswer, ContextMenuRequest } from "@marlevo/core";
import type { MenuSource } from "../projectController";

/** Joins what the parts of the screen offer for a right click. */
export function createContextMenu() {
  const sources = new Set<MenuSource>();

  function register(source: MenuSource): () => void {
    sources.add(source);
    return () => void sources.delete(source);
  }

  /** Each entry's id carries the place of the answer it came from, up to the first colon. */
  function provide(request: ContextMenuRequest): ContextMenuAnswer {
    const answers = [...sources].flatMap((source) => source(request) ?? []).filter(({ items }) => items.length > 0);
    return {
      items: answers.flatMap(({ items }, place) => items.map((item) => ({ ...item, id: `${place}:${item.id}` }))),
      run(id) {
        const colon = id.indexOf(":");
        answers[Number(id.slice(0, colon))]?.run(id.slice(colon + 1));
      },
    };
  }

  return { register, provide };
}
