import { formatCount } from "../text/formatCount";
import type { SyncRecordKind } from "./syncConflict";
import { classifyRecordPath } from "./syncPaths";

/** An author knows no paths: these files are "2 notas" and "un libro de Maquetar". */
export function namesOfRecords(relPaths: readonly string[]): readonly string[] {
  const kinds = relPaths.map(kindOf);
  return [...new Set(kinds)].map((kind) => {
    const count = kinds.filter((each) => each === kind).length;
    const [one, many] = NAMES[kind];
    return count === 1 ? one : `${formatCount(count)} ${many}`;
  });
}

export function nameOfRecord(relPath: string): string {
  return NAMES[kindOf(relPath)][0];
}

/** A picture and the record that tells of it are one thing to its author. */
function kindOf(relPath: string): SyncRecordKind {
  return classifyRecordPath(relPath) ?? "asset-meta";
}

const NAMES: Readonly<Record<SyncRecordKind, readonly [one: string, many: string]>> = {
  manifest: ["la lista de escenas", "listas de escenas"],
  doc: ["una escena", "escenas"],
  note: ["una nota", "notas"],
  bookmark: ["un señalador", "señaladores"],
  glossary: ["una ficha del glosario", "fichas del glosario"],
  board: ["un mapa o tablero", "mapas o tableros"],
  layout: ["un libro de Maquetar", "libros de Maquetar"],
  "asset-meta": ["una imagen o tipografía", "imágenes o tipografías"],
  snapshot: ["una versión guardada", "versiones guardadas"],
};
