import {
  type BinderNode,
  BOOK_FORMAT_ORDER,
  BOOK_FORMATS,
  type BookFormat,
  type CompileOptions,
  type CompileResult,
  type ExportScene,
  findNode,
  findRoot,
  InvalidProjectError,
  inChapters,
  joinScenes,
  type LocalFolderStore,
  readWritten,
  scenesInBinderOrder,
  scenesOfFolder,
  withFrontMatter,
  workAhead,
} from "@marlevo/core";
import type { BookBuilders } from "./bookBuilders";

/** Enough to keep the disk busy. */
const SCENES_AT_ONCE = 16;

type BookStore = Pick<LocalFolderStore, "getManifest" | "loadDocument" | "listGlossary">;

/** Makes books out of a project as it is saved. Nothing is written here; each book comes with the name that suits its file. */
export function createProjectBooks(store: BookStore, { buildDocx, buildEpub, buildGlossaryDocx }: BookBuilders) {
  async function loadScenes(nodes: readonly BinderNode[]): Promise<readonly ExportScene[]> {
    const scenes: ExportScene[] = [];
    const read = async (node: BinderNode) => ({ title: node.title, content: await readWritten(store, node) });
    for await (const scene of workAhead(nodes, SCENES_AT_ONCE, read)) scenes.push(scene);
    return scenes;
  }

  /** Without an id, the whole manuscript, which is called like the project. */
  async function loadBook(rootId: string | null) {
    const { binder, title } = await store.getManifest();
    const root = rootId === null ? findRoot(binder, "manuscript") : findNode(binder, rootId);
    if (root.kind !== "folder") throw new InvalidProjectError("elige una carpeta para exportar.");
    const nodes = scenesOfFolder(binder, root.id);
    const scenes = (await loadScenes(nodes)).map((scene, index) => ({
      ...scene,
      source: nodes[index]?.source,
      folder: findNode(binder, nodes[index]?.parentId ?? root.id),
    }));
    return { title: rootId === null ? title : root.title, chapters: inChapters(withFrontMatter(scenes)) };
  }

  return {
    async docxOfBook(rootId: string | null) {
      const { title, chapters } = await loadBook(rootId);
      return { name: title, ...(await buildDocx(chapters.flat(), { title })) };
    },

    async docxOfScenes(sceneIds: readonly string[], givenTitle: string) {
      const chosen = scenesInBinderOrder((await store.getManifest()).binder, sceneIds);
      const [first] = chosen;
      if (!first) throw new InvalidProjectError("elige al menos una escena para exportar.");
      const title = givenTitle.trim() || first.title;
      return { name: title, ...(await buildDocx(await loadScenes(chosen), { title })) };
    },

    async docxOfGlossary(onlyDefined: boolean) {
      const title = `Glosario — ${(await store.getManifest()).title}`;
      const built = await buildGlossaryDocx(await store.listGlossary(), { title, onlyDefined });
      if (built.entries === 0) throw new InvalidProjectError("el glosario no tiene palabras para exportar.");
      return { name: title, ...built };
    },

    async compile({ rootId, title: givenTitle, author: givenAuthor, ...formats }: CompileOptions) {
      const { title: ownTitle, chapters } = await loadBook(rootId);
      const title = givenTitle.trim() || ownTitle;
      const author = givenAuthor.trim();
      const build: Readonly<Record<BookFormat, () => Promise<BuiltFile>>> = {
        async word() {
          const { scenes: items, ...built } = await buildDocx(chapters.flat(), { title, author });
          return { items, ...built };
        },
        async epub() {
          const { chapters: items, ...built } = await buildEpub(chapters.map(joinScenes), {
            title,
            author,
            now: new Date(),
          });
          return { items, ...built };
        },
      };
      const wanted = BOOK_FORMAT_ORDER.filter((format) => formats[format]);
      const files = wanted.map(async (format) => ({ kind: BOOK_FORMATS[format], ...(await build[format]()) }));
      return { name: title, files: await Promise.all(files) };
    },
  };
}

type BuiltFile = Omit<CompileResult["files"][number], "kind" | "path"> & { readonly bytes: Uint8Array };
