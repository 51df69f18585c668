import { bibleTemplate, type LoreKind } from "../lore/bibleTemplates";
import { foldText } from "../text/foldText";

/** The field of a ficha that a label in an author's own sheet stands for: «Edad:», «2. Profesión». */
export function matchField(kind: LoreKind, label: string): string | null {
  const key = cleanLabel(label);
  return key.length > MAX_LABEL ? null : (fieldsOf(kind).get(key) ?? null);
}

/** No label is longer. */
export const MAX_LABEL = 60;

/** Without accents, capitals, and the signs that stand around a label. */
function cleanLabel(text: string): string {
  return foldText(text)
    .replace(/^[\s\-•*·–—\d.)]+|[\s:.\-–—]+$/g, "")
    .replace(/\s+/g, " ");
}

const fieldsByLabel = new Map<LoreKind, ReadonlyMap<string, string>>();

function fieldsOf(kind: LoreKind): ReadonlyMap<string, string> {
  const known = fieldsByLabel.get(kind) ?? readLabels(kind);
  fieldsByLabel.set(kind, known);
  return known;
}

function readLabels(kind: LoreKind): ReadonlyMap<string, string> {
  const fields = bibleTemplate(kind)?.fields ?? [];
  return new Map(
    fields.flatMap((field, i) =>
      [cleanLabel(field), ...(LABELS[kind][i]?.split(", ") ?? [])].map((label) => [label, field]),
    ),
  );
}

/** What authors call each field, in the order of the template. The field's own name counts too. */
const LABELS: Readonly<Record<LoreKind, readonly string[]>> = {
  character: [
    "nombre, nombre completo, nombre y apellido",
    "apodo, apodos, alias, titulo, titulos, sobrenombre",
    "edad, fecha de nacimiento, nacimiento",
    "especie, raza, pueblo, origen etnico",
    "genero, sexo, pronombres",
    "ocupacion, profesion, rol, oficio, cargo, clase",
    "aspecto, aspecto fisico, fisico, apariencia, descripcion fisica, descripcion",
    "voz, forma de hablar, habla, manera de hablar",
    "personalidad, caracter, temperamento, psicologia, rasgos",
    "motivacion, motivaciones, objetivo, objetivos, meta, metas, deseo",
    "miedo, miedos, temores, fobias",
    "defecto, defectos, debilidades, fallas",
    "secreto, secretos",
    "habilidades, habilidad, poderes, talentos, capacidades, destrezas",
    "historia, pasado, biografia, trasfondo, background, origen",
    "relaciones, familia, vinculos, amigos y enemigos",
    "arco, arco narrativo, evolucion, arco del personaje",
    "frases, frase tipica, frases tipicas, muletillas",
    "notas, observaciones, otros, otras notas, varios",
  ],
  place: [
    "tipo, categoria",
    "descripcion, aspecto",
    "ubicacion, clima, geografia, localizacion",
    "gobierno, gobernante, politica",
    "habitantes, cultura, poblacion, costumbres",
    "economia, comercio, recursos",
    "historia, pasado, origen",
    "lugares importantes, puntos de interes, sitios",
    "secreto, secretos",
    "notas, observaciones",
  ],
  creature: [
    "descripcion, aspecto",
    "habitat, donde vive",
    "comportamiento, conducta, costumbres",
    "dieta, alimentacion",
    "habilidades, debilidades, poderes, habilidades y debilidades",
    "origen, mitos, leyendas",
    "relacion con los pueblos, relaciones",
    "notas, observaciones",
  ],
  faction: [
    "proposito, objetivo, objetivos, meta",
    "lider, lideres, jerarquia, liderazgo",
    "miembros, miembros importantes, integrantes",
    "historia, origen",
    "territorio, recursos, sede",
    "aliado, aliados, alianzas",
    "enemigo, enemigos, rivales",
    "simbolos, simbolo, lema, emblema",
    "secreto, secretos",
    "notas, observaciones",
  ],
  object: [
    "descripcion, aspecto",
    "origen, creador",
    "propiedades, poderes, efectos, habilidades",
    "donde esta, ubicacion, paradero",
    "quien lo busca, buscado por",
    "historia, pasado",
    "notas, observaciones",
  ],
  magic: [
    "como funciona, funcionamiento, descripcion",
    "fuente, fuente del poder, origen",
    "reglas, limites, limitaciones, reglas y limites",
    "costo, coste, precio",
    "quienes la practican, practicantes, usuarios",
    "historia, pasado",
    "excepciones, excepcion",
    "notas, observaciones",
  ],
  language: [
    "pueblo, hablantes, quien lo habla",
    "sonidos, escritura, fonetica, alfabeto",
    "gramatica, gramatica basica",
    "vocabulario, palabras, lexico",
    "saludos, frases, saludos y frases",
    "nombres, nombres tipicos",
    "historia, origen",
    "notas, observaciones",
  ],
  religion: [
    "creencias, creencia, doctrina",
    "dioses, figuras, panteon, deidades",
    "ritos, fiestas, rituales, ceremonias",
    "clero, jerarquia, sacerdotes",
    "mitos, leyendas, mitos y leyendas",
    "textos, textos sagrados, escrituras",
    "historia, origen",
    "notas, observaciones",
  ],
  event: [
    "fecha, cuando, epoca",
    "que ocurrio, que paso, descripcion, sucesos, resumen",
    "causas, causa, motivo",
    "protagonistas, participantes, personajes",
    "consecuencias, consecuencia, resultado",
    "lugares, lugar, donde",
    "notas, observaciones",
  ],
};
