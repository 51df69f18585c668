/** The kinds of fichas that every project has. A project adds kinds of its own in its lore settings. */
export type LoreKind =
  "character" | "place" | "creature" | "faction" | "object" | "magic" | "language" | "religion" | "event";

/** What a new ficha of a kind starts with. */
export interface BibleTemplate {
  readonly id: LoreKind;
  /** In the singular. */
  readonly name: string;
  /** The category that a glossary entry without one takes from its ficha. */
  readonly category: string;
  /** Each becomes a subtitle of the ficha. Sheets and imported texts look them up letter by letter. */
  readonly fields: readonly string[];
}

export function bibleTemplate(id: string): BibleTemplate | null {
  return BIBLE_TEMPLATES.find((template) => template.id === id) ?? null;
}

/** The extra kinds are the project's own. */
export function isLoreKind(value: unknown, extra: readonly string[] = []): value is string {
  return typeof value === "string" && (bibleTemplate(value) !== null || extra.includes(value));
}

const TEMPLATES = [
  {
    id: "character",
    name: "Personaje",
    category: "Personaje",
    fields: [
      "Nombre completo",
      "Apodos y títulos",
      "Edad y fecha de nacimiento",
      "Especie o pueblo",
      "Género y pronombres",
      "Ocupación o rol",
      "Aspecto",
      "Voz y forma de hablar",
      "Personalidad",
      "Motivación",
      "Miedos",
      "Defectos",
      "Secreto",
      "Habilidades",
      "Historia",
      "Relaciones",
      "Arco en la historia",
      "Frases típicas",
      "Notas",
    ],
  },
  {
    id: "place",
    name: "Lugar",
    category: "Lugar",
    fields: [
      "Tipo (reino, ciudad, región, edificio…)",
      "Descripción",
      "Ubicación y clima",
      "Gobierno",
      "Habitantes y cultura",
      "Economía",
      "Historia",
      "Lugares importantes",
      "Secretos",
      "Notas",
    ],
  },
  {
    id: "creature",
    name: "Criatura",
    category: "Criatura",
    fields: [
      "Descripción",
      "Hábitat",
      "Comportamiento",
      "Dieta",
      "Habilidades y debilidades",
      "Origen y mitos",
      "Relación con los pueblos",
      "Notas",
    ],
  },
  {
    id: "faction",
    name: "Facción",
    category: "Facción",
    fields: [
      "Propósito",
      "Líder y jerarquía",
      "Miembros importantes",
      "Historia",
      "Territorio y recursos",
      "Aliados",
      "Enemigos",
      "Símbolos y lema",
      "Secretos",
      "Notas",
    ],
  },
  {
    id: "object",
    name: "Objeto",
    category: "Objeto",
    fields: ["Descripción", "Origen", "Propiedades y poderes", "Dónde está", "Quién lo busca", "Historia", "Notas"],
  },
  {
    id: "magic",
    name: "Magia o sistema",
    category: "Magia",
    fields: [
      "Cómo funciona",
      "Fuente del poder",
      "Reglas y límites",
      "Costo",
      "Quiénes la practican",
      "Historia",
      "Excepciones",
      "Notas",
    ],
  },
  {
    id: "language",
    name: "Idioma",
    category: "Idioma",
    fields: [
      "Pueblo que lo habla",
      "Sonidos y escritura",
      "Gramática básica",
      "Vocabulario",
      "Saludos y frases",
      "Nombres típicos",
      "Historia",
      "Notas",
    ],
  },
  {
    id: "religion",
    name: "Religión o mito",
    category: "Religión",
    fields: [
      "Creencias",
      "Dioses o figuras",
      "Ritos y fiestas",
      "Clero y jerarquía",
      "Mitos y leyendas",
      "Textos sagrados",
      "Historia",
      "Notas",
    ],
  },
  {
    id: "event",
    name: "Evento",
    category: "Evento",
    fields: ["Fecha", "Qué ocurrió", "Causas", "Protagonistas", "Consecuencias", "Lugares", "Notas"],
  },
] as const satisfies readonly BibleTemplate[];

/** In the order of menus and lists. */
export const BIBLE_TEMPLATES: readonly BibleTemplate[] = TEMPLATES;

/** For whoever names one: a field that has another name by then does not compile. */
export type BibleField = (typeof TEMPLATES)[number]["fields"][number];
