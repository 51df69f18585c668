import { nodesIn } from "../scene/nodeText";
import { EMPTY_DOCUMENT } from "../scene/sceneContent";
import type { ManuscriptFile, ParsedManuscript } from "./importBlock";
import { ImportError } from "./importError";
import { importFormatOf, MAX_FILE_BYTES } from "./importFormat";
import type { ImportOptions } from "./importReport";
import type { ImportFormat } from "./importScan";
import { parseDocx } from "./parseDocx";
import { parseMarkdown } from "./parseMarkdown";
import { parseRtf } from "./parseRtf";
import { parseTxt } from "./parseTxt";

/** Of a scene. The largest saga has a quarter of that; with many more the window stands still for a minute when it opens. */
const MAX_PARAGRAPHS = 200_000;

/** Reads a manuscript written in another program. Refuses with an `ImportError`; a broken file may fail in other ways too. */
export async function parseManuscriptFile(
  { name, bytes }: ManuscriptFile,
  options: ImportOptions = {},
): Promise<ParsedManuscript> {
  const format = importFormatOf(name);
  if (!format) throw new ImportError("unsupported", "Formato no soportado (se importan .docx, .txt, .md y .rtf).");
  if (bytes.length === 0) throw new ImportError("empty", "El archivo está vacío.");
  if (bytes.length > MAX_FILE_BYTES) throw new ImportError("too-large", "El archivo pesa más de 50 MB.");
  const manuscript = readAs(format, bytes, options);
  if (manuscript.sections.every(({ content }) => content === EMPTY_DOCUMENT)) {
    throw new ImportError("empty", "El archivo no tiene texto.", manuscript.warnings);
  }
  if (manuscript.sections.some(({ content }) => nodesIn(content).length > MAX_PARAGRAPHS)) {
    throw new ImportError("too-large", "El archivo tiene demasiados párrafos para una sola escena.");
  }
  return manuscript;
}

function readAs(format: ImportFormat, bytes: Uint8Array, options: ImportOptions): ParsedManuscript {
  try {
    return READERS[format](bytes, options);
  } catch (error) {
    if (!(error instanceof RangeError)) throw error;
    // Thousands of quotes or lists lie in each other.
    throw new ImportError("corrupt", "El archivo está dañado o es demasiado complicado para leerlo.");
  }
}

const READERS = { docx: parseDocx, txt: parseTxt, md: parseMarkdown, rtf: parseRtf };
