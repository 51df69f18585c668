import { parentPort } from "node:worker_threads";
import {
  ImportError,
  type ImportOptions,
  type ImportProblem,
  type ManuscriptFile,
  type ParsedManuscript,
} from "@marlevo/core";
import { parseManuscriptFile } from "@marlevo/core/manuscripts";

export interface ManuscriptQuestion {
  readonly file: ManuscriptFile;
  readonly options: ImportOptions;
}

export type ManuscriptAnswer = { readonly manuscript: ParsedManuscript } | Omit<ImportProblem, "path">;

parentPort?.on("message", async ({ file, options }: ManuscriptQuestion) => {
  parentPort?.postMessage(await answerTo(file, options));
});

async function answerTo(file: ManuscriptFile, options: ImportOptions): Promise<ManuscriptAnswer> {
  try {
    return { manuscript: await parseManuscriptFile(file, options) };
  } catch (error) {
    if (error instanceof ImportError) return { code: error.code, message: error.message, warnings: error.warnings };
    console.error(error);
    return { code: "corrupt", message: "El archivo está dañado y no se pudo leer." };
  }
}
