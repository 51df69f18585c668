import {
  BOOK_FORMAT_ORDER,
  type BookFormat,
  type CompileOptions,
  type CompileResult,
  type FileSystemPort,
  freePath,
  isTextUpTo,
  joinPath,
  type ProjectService,
} from "@marlevo/core";
import type { BookBuilders } from "../export/bookBuilders";
import { createProjectBooks } from "../export/projectBooks";
import { fileNameFrom } from "../fileNameFrom";
import type { Dialogs, Folders } from "../shell/shell";
import { expectObject, isListOf } from "./checks";
import type { FamilyHandlers } from "./handlers";
import { pickPlace } from "./pickPlace";
import { putFile } from "./putFile";

interface ExportHandlersNeeds {
  readonly projects: ProjectService;
  readonly dialogs: Dialogs;
  readonly folders: Folders;
  readonly files: FileSystemPort;
  readonly builders: BookBuilders;
}

type BookHandlers = Omit<FamilyHandlers<"export">, "export:pdf" | "export:pdf-pages">;

/** Each book is built before the author is asked where to put it, so that nobody chooses a place for a book that fails. */
export function exportHandlers({ projects, dialogs, folders, files, builders }: ExportHandlersNeeds): BookHandlers {
  const books = () => createProjectBooks(projects.current.store, builders);

  async function saveDocx({ name, bytes, scenes, words }: BuiltDocx) {
    const path = await dialogs.saveFile({
      title: "Exportar a Word",
      filter: { name: "Documento de Word", extensions: ["docx"] },
      proposedPath: joinPath(folders.documents, `${fileNameFrom(name)}.docx`),
    });
    if (path === null) return null;
    await putFile(files, joinPath(path), bytes);
    return { path, scenes, words };
  }

  return {
    "export:docx": async ([rootId]) => saveDocx(await books().docxOfBook(expectBook(rootId))),
    "export:scenes-docx": async ([sceneIds, title]) => {
      if (!isListOf(sceneIds, 5000, isShortId) || sceneIds.length === 0) throw new TypeError("Escenas inválidas");
      return saveDocx(await books().docxOfScenes(sceneIds, expectName(title, "Título inválido")));
    },
    "export:glossary-docx": async ([options]) => {
      const onlyDefined = (options as { onlyDefined?: unknown } | undefined)?.onlyDefined === true;
      const { entries, ...glossary } = await books().docxOfGlossary(onlyDefined);
      return saveDocx({ ...glossary, scenes: entries });
    },
    "export:compile": async ([options]) => {
      const { name, files: built } = await books().compile(expectCompile(options));
      const folder = await pickPlace(dialogs, "Elige la carpeta donde dejar el libro compilado");
      if (folder === null) return null;
      const made: CompileResult["files"][number][] = [];
      for (const { bytes, ...file } of built) {
        const path = await freePath(files, (suffix) => joinPath(folder, `${fileNameFrom(name)}${suffix}.${file.kind}`));
        await putFile(files, path, bytes);
        made.push({ ...file, path });
      }
      return { folder, files: made };
    },
  };
}

interface BuiltDocx {
  readonly name: string;
  readonly bytes: Uint8Array;
  readonly scenes: number;
  readonly words: number;
}

function expectCompile(value: unknown): CompileOptions {
  const options = expectObject<Record<string, unknown>>(value, "Opciones");
  const rootId = expectBook(options.rootId);
  const title = expectName(options.title, "Título inválido");
  const author = expectName(options.author, "Autor inválido");
  const formats = Object.fromEntries(BOOK_FORMAT_ORDER.map((format) => [format, options[format] === true]));
  if (!Object.values(formats).includes(true)) throw new TypeError("Elige qué compilar");
  return { rootId, title, author, ...(formats as Record<BookFormat, boolean>) };
}

function expectBook(value: unknown): string | null {
  if (value !== null && !isShortId(value)) throw new TypeError("Libro inválido");
  return value;
}

function expectName(value: unknown, message: string): string {
  if (!isTextUpTo(200, value)) throw new TypeError(message);
  return value;
}

function isShortId(value: unknown): value is string {
  return isTextUpTo(64, value);
}
