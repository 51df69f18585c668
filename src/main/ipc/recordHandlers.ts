import {
  type AssetIntakeResult,
  type AssetRecord,
  type Board,
  type Bookmark,
  type GlossaryEntry,
  isTextUpTo,
  type LayoutRecord,
  type Note,
  type ProjectService,
} from "@marlevo/core";
import { importImageFiles } from "../files/importImageFiles";
import { loadForScreen } from "../files/inScreenColours";
import type { LoadPreview } from "../files/previews";
import { soundPicture } from "../files/soundPicture";
import type { Dialogs, FileFilter } from "../shell/shell";
import type { AfterSaving } from "./afterSaving";
import { expectObject, expectRev, expectString, isListOf } from "./checks";
import type { FamilyHandlers } from "./handlers";

interface RecordHandlersNeeds {
  readonly projects: ProjectService;
  readonly dialogs: Dialogs;
  readonly loadPreview: LoadPreview;
  readonly saved: AfterSaving;
}

type RecordFamilies = "boards" | "layouts" | "assets" | "fonts" | "bookmarks" | "notes" | "glossary";

export function recordHandlers({
  projects,
  dialogs,
  loadPreview,
  saved,
}: RecordHandlersNeeds): FamilyHandlers<RecordFamilies> {
  const addImage = async (name: string, bytes: Uint8Array) =>
    saved(projects.current.store.createAsset(name, await soundPicture(name, bytes)));

  async function takeIn(title: string, filter: FileFilter): Promise<AssetIntakeResult | null> {
    const paths = await dialogs.pickFiles({ title, filter });
    if (!paths || paths.length === 0) return null;
    return importImageFiles({ addImage }, paths);
  }

  return {
    "boards:list": () => projects.current.store.listBoards(),
    "boards:save": ([board, rev]) =>
      saved(projects.current.saveBoard(expectObject<Board>(board, "Tablero"), expectRev(rev))),

    "layouts:list": () => projects.current.store.listLayouts(),
    "layouts:save": ([layout, rev]) =>
      saved(projects.current.saveLayout(expectObject<LayoutRecord>(layout, "Maquetación"), expectRev(rev))),

    "assets:list": () => projects.current.store.listAssets(),
    "assets:pick": () =>
      takeIn("Elige imágenes (se copian al proyecto; los originales no se tocan)", {
        name: "Imágenes",
        extensions: ["png", "jpg", "jpeg", "webp", "gif", "svg"],
      }),
    "assets:add": ([name, bytes]) => {
      if (!isTextUpTo(255, name)) throw new TypeError("Nombre inválido");
      if (!(bytes instanceof Uint8Array)) throw new TypeError("Imagen inválida");
      return addImage(name, bytes);
    },
    "assets:save": ([asset, rev]) =>
      saved(projects.current.saveAsset(expectObject<AssetRecord>(asset, "Imagen"), expectRev(rev))),
    "assets:load": ([id]) => loadForScreen(projects.current, expectString(id, "ID")),
    "assets:preview": ([id]) => loadPreview(projects.current, expectString(id, "ID")),
    "fonts:pick": () =>
      takeIn("Elige tipografías (se copian al proyecto; los originales no se tocan)", {
        name: "Tipografías",
        extensions: ["ttf", "otf", "woff", "woff2"],
      }),

    "bookmarks:list": () => projects.current.store.listBookmarks(),
    "bookmarks:save": ([bookmark, rev]) =>
      saved(projects.current.saveBookmark(expectObject<Bookmark>(bookmark, "Señalador"), expectRev(rev))),

    "notes:list": () => projects.current.store.listNotes(),
    "notes:save": ([note, rev]) => saved(projects.current.saveNote(expectObject<Note>(note, "Nota"), expectRev(rev))),

    "glossary:list": () => projects.current.store.listGlossary(),
    "glossary:save": ([entry, rev]) =>
      saved(projects.current.saveGlossaryEntry(expectObject<GlossaryEntry>(entry, "Entrada"), expectRev(rev))),
    "glossary:occurrences": ([forms]) => {
      if (!isListOf(forms, 50, (form) => isTextUpTo(120, form))) throw new TypeError("Formas inválidas");
      return projects.current.search.occurrences(forms);
    },
  };
}
