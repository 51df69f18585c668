import { contentPlainText, docFrom, wordsOfContent } from "@marlevo/core";
import { createMemoryHost } from "../host/memoryHost";
import { type Novel, SAMPLE_NOVEL } from "../host/novel";
import { createProjectController } from "./createProjectController";

/** For tests: a controller with a novel open in it, and an author who types without an editor. */
export async function openNovel(novel: Novel = SAMPLE_NOVEL, host = createMemoryHost()) {
  const controller = createProjectController(host);
  const { getState } = controller.store;
  await controller.init();
  await controller.openRecent(await host.outside.addNovel("El faro", novel));

  /** The first node with this title. */
  function idOf(title: string): string {
    const node = getState().manifest?.binder.find((each) => each.title === title);
    if (!node) throw new Error(`No hay nada con el título «${title}».`);
    return node.id;
  }

  /** Puts another text into the open scene, or into the one that was open with this key. */
  function type(text: string, loadKey = getState().editing?.loadKey ?? 0): void {
    const content = docFrom(...text.split("\n"));
    controller.documentChanged(loadKey, () => content, wordsOfContent(content));
  }

  /** What the disk has of a scene. */
  async function savedTextOf(title: string): Promise<string> {
    return contentPlainText((await host.outside.otherDevice().loadDocument(idOf(title))).content);
  }

  return { host, outside: host.outside, controller, getState, idOf, type, savedTextOf };
}
