import { nodesIn } from "../scene/nodeText";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import { type BibleField, bibleTemplate } from "./bibleTemplates";

/** A ficha cut at its subtitles. Every block is in it as it was, so the text can be put together again exactly. */
export interface ParsedSheet {
  readonly preamble: readonly SceneNode[];
  readonly sections: readonly SheetSection[];
}

export interface SheetSection {
  readonly title: string;
  readonly titleNode: SceneNode;
  readonly blocks: readonly SceneNode[];
}

export function parseSheet(content: SceneContent): ParsedSheet {
  const blocks: readonly SceneNode[] = Array.isArray(content?.content) ? content.content : [];
  const preamble: SceneNode[] = [];
  const sections: (SheetSection & { readonly blocks: SceneNode[] })[] = [];
  for (const block of blocks) {
    if (block?.type === "subtitle") sections.push({ title: titleOf(block), titleNode: block, blocks: [] });
    else (sections.at(-1)?.blocks ?? preamble).push(block);
  }
  return { preamble, sections };
}

export function composeSheet({ preamble, sections }: ParsedSheet): SceneContent {
  return {
    type: "doc",
    content: [...preamble, ...sections.flatMap(({ titleNode, blocks }) => [titleNode, ...blocks])],
  };
}

/** Boxes that stand together on the sheet. */
export interface SheetGroup {
  readonly id: string;
  readonly size: "small" | "medium" | "wide";
  /** How many boxes stand side by side. */
  readonly columns: number;
  /** Places in the list of sections, in the order of the sheet. */
  readonly indices: readonly number[];
}

/** Each section stands in one group: with the fields of its kind, or among the extras. */
export function arrangeSheet(kind: string | undefined, sections: readonly SheetSection[]): readonly SheetGroup[] {
  const left = new Set(sections.keys());
  const take = (field: string): number[] => {
    const index = [...left].find((place) => sections[place]?.title === field);
    if (index === undefined) return [];
    left.delete(index);
    return [index];
  };
  const groups = layoutOf(kind).map(({ fields, ...group }) => ({ ...group, indices: fields.flatMap(take) }));
  const extras: SheetGroup = { id: "extras", size: "medium", columns: 2, indices: [...left] };
  return [...groups, extras].filter((group) => group.indices.length > 0);
}

type Layout<Field = string> = readonly (Omit<SheetGroup, "indices"> & { readonly fields: readonly Field[] })[];

export const CHARACTER_LAYOUT: Layout<BibleField> = [
  {
    id: "identity",
    size: "small",
    columns: 3,
    fields: [
      "Nombre completo",
      "Apodos y títulos",
      "Edad y fecha de nacimiento",
      "Especie o pueblo",
      "Género y pronombres",
      "Ocupación o rol",
    ],
  },
  { id: "look", size: "medium", columns: 2, fields: ["Aspecto", "Voz y forma de hablar"] },
  { id: "character", size: "medium", columns: 1, fields: ["Personalidad"] },
  { id: "drives", size: "medium", columns: 2, fields: ["Motivación", "Miedos", "Defectos", "Secreto"] },
  { id: "skills", size: "medium", columns: 1, fields: ["Habilidades"] },
  { id: "story", size: "wide", columns: 1, fields: ["Historia"] },
  { id: "relations", size: "wide", columns: 1, fields: ["Relaciones"] },
  { id: "arc", size: "medium", columns: 2, fields: ["Arco en la historia", "Frases típicas"] },
  { id: "notes", size: "wide", columns: 1, fields: ["Notas"] },
];

/** Fields that take the whole width on the sheets of the other kinds. */
export const WIDE: readonly string[] = [
  "Historia",
  "Notas",
  "Relaciones",
  "Gramática básica",
  "Vocabulario",
] satisfies readonly BibleField[];

function layoutOf(kind = ""): Layout {
  if (kind === "character") return CHARACTER_LAYOUT;
  const fields = bibleTemplate(kind)?.fields ?? [];
  const wide = fields.filter((field) => WIDE.includes(field));
  return [
    { id: "fields", size: "medium", columns: 2, fields: fields.filter((field) => !WIDE.includes(field)) },
    ...wide.map((field) => ({ id: `wide-${field}`, size: "wide", columns: 1, fields: [field] }) as const),
  ];
}

function titleOf(subtitle: SceneNode): string {
  return nodesIn(subtitle)
    .map((run) => run.text ?? "")
    .join("");
}
