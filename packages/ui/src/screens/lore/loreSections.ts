import {
  type Binder,
  BOARD_KINDS,
  type BoardKind,
  customKindIds,
  isHidden,
  type LORE_TOOL_IDS,
  type LoreKind,
  type LoreSettings,
  type LoreTemplate,
  loreTemplates,
  unclassifiedFichas,
} from "@marlevo/core";
import { t } from "../../i18n/t";

/** A page of the lore, as its menu names it. */
export interface LoreSection {
  readonly id: string;
  readonly name: string;
  readonly shows:
    | { readonly page: "overview" | "images" | "categories" }
    /** The id of a kind, or "unsorted". */
    | { readonly page: "fichas"; readonly kind: string }
    | { readonly page: "boards"; readonly kind: BoardKind };
  /** Fichas that wait there for a kind. */
  readonly waiting?: number;
}

export const OVERVIEW: LoreSection = { id: "all", name: t("lore.sections.all"), shows: { page: "overview" } };

export const CATEGORIES: LoreSection = {
  id: "categories",
  name: t("lore.sections.categories"),
  shows: { page: "categories" },
};

/** What the menu lists: every kind in the author's order, then the tools, without the hidden ones. */
export function loreSections(binder: Binder, lore: LoreSettings | undefined): readonly LoreSection[] {
  const waiting = unclassifiedFichas(binder, customKindIds(lore)).length;
  return [
    OVERVIEW,
    ...shownTemplates(lore).map((template): LoreSection => {
      const { id } = template;
      return { id: sectionOfKind(id), name: pluralOf(template), shows: { page: "fichas", kind: id } };
    }),
    ...(waiting > 0 ? [{ ...UNSORTED, waiting }] : []),
    ...TOOLS.filter(({ id }) => !isHidden(lore, id)),
  ];
}

export function shownTemplates(lore: LoreSettings | undefined): readonly LoreTemplate[] {
  return loreTemplates(lore).filter(({ id }) => !isHidden(lore, id));
}

/** Built-in kinds have names of their own there, which shortcuts and the history of places know. */
export function sectionOfKind(kind: string): string {
  return (LORE_KIND_SECTIONS as Readonly<Record<string, string>>)[kind] ?? kind;
}

export function sectionOfBoard(kind: BoardKind): string {
  return LORE_BOARD_SECTIONS[kind];
}

export function pluralOf(template: LoreTemplate): string {
  return template.builtin ? t(`lore.kinds.${template.id}`) : template.plural;
}

const LORE_KIND_SECTIONS = {
  character: "characters",
  place: "places",
  creature: "creatures",
  faction: "factions",
  object: "objects",
  magic: "magic",
  language: "languages",
  religion: "religions",
  event: "events",
} as const satisfies Record<LoreKind, string>;

const LORE_BOARD_SECTIONS = {
  map: "maps",
  sketch: "sketches",
  tree: "trees",
  network: "networks",
  timeline: "timeline",
} as const satisfies Record<BoardKind, (typeof LORE_TOOL_IDS)[number]>;

const UNSORTED: LoreSection = {
  id: "unsorted",
  name: t("lore.sections.unsorted"),
  shows: { page: "fichas", kind: "unsorted" },
};

const TOOLS: readonly LoreSection[] = [
  ...BOARD_KINDS.map((kind): LoreSection => {
    const id = LORE_BOARD_SECTIONS[kind];
    return { id, name: t(`lore.sections.${id}`), shows: { page: "boards", kind } };
  }),
  { id: "images", name: t("lore.sections.images"), shows: { page: "images" } },
];
