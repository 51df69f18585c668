import type { LoreKind } from "../lore/bibleTemplates";
import { newId } from "../record/id";
import type { SceneContent } from "../scene/sceneContent";
import { MAX_TITLE } from "../scene/titles";
import { wordsOfContent } from "../scene/wordsOfContent";
import { cleanLine } from "../text/cleanLine";
import type { ParsedManuscript } from "./importBlock";
import { baseName } from "./importFormat";
import type { ImportFileEntry } from "./importScan";
import { inferLoreKind } from "./inferLoreKind";
import { structureFicha } from "./structureFicha";

export interface ImportedScene {
  readonly id: string;
  readonly title: string;
  readonly content: SceneContent;
  readonly words: number;
  readonly loreKind?: LoreKind;
}

/** The scenes that a file becomes. The text before its first chapter is named after the file. */
export function importedScenes(file: ImportFileEntry, { sections }: ParsedManuscript): readonly ImportedScene[] {
  const fileTitle = titleOfFile(file);
  return sections.map(({ title, content, words }) => ({
    id: newId(),
    title: cleanTitle(title ?? "", fileTitle),
    content,
    words,
  }));
}

/** The same for an author's sheet about a character, a place and so on. One whose kind cannot be told stays an ordinary text. */
export function importedFichas(
  file: ImportFileEntry,
  manuscript: ParsedManuscript,
  rootName: string,
): readonly ImportedScene[] {
  const loreKind = inferLoreKind(file.relativePath, rootName);
  const sheets = importedScenes(file, manuscript);
  if (!loreKind) return sheets;
  return sheets.map((sheet) => {
    const content = structureFicha(sheet.content, loreKind);
    return { ...sheet, content, words: wordsOfContent(content), loreKind };
  });
}

export function titleOfFile({ name }: Pick<ImportFileEntry, "name">): string {
  return cleanTitle(baseName(name), "Sin título");
}

export function cleanTitle(title: string, fallback: string): string {
  return cleanLine(title.normalize("NFC"), MAX_TITLE) || fallback; // some disks part the accents in names from their letters
}
