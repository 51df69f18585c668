import {
  type Binder,
  type BinderNode,
  createMeta,
  type DocumentRecord,
  docFrom,
  newDocumentRecord,
  ROOT_TITLES,
  wordsOfContent,
} from "@marlevo/core";

/**
 * A book as tests write it down: each scene under the titles above it, as in "Capítulo 1/La llegada", with one line for each paragraph.
 * "# " starts a title. What does not begin with another section, as "Biblia/Ana" does, belongs to the manuscript.
 */
export type Novel = Readonly<Record<string, readonly string[]>>;

export function plantNovel(
  roots: Binder,
  novel: Novel,
): { readonly binder: Binder; readonly documents: readonly DocumentRecord[] } {
  const binder = [...roots];
  const folders = new Map(roots.map((root) => [root.title, root.id]));
  const documents: DocumentRecord[] = [];
  for (const [place, lines] of Object.entries(novel)) {
    const titles = place.split("/");
    const isInSection = titles.length > 1 && roots.some((root) => root.title === titles[0]);
    const title = titles.pop() ?? "";
    const content = docFrom(...lines);
    const parentId = folderAt(isInSection ? titles : [ROOT_TITLES.manuscript, ...titles]);
    documents.push(newDocumentRecord(add({ kind: "text", title, parentId, words: wordsOfContent(content) }), content));
  }
  return { binder, documents };

  function folderAt(titles: readonly string[]): string {
    const place = titles.join("/");
    const id =
      folders.get(place) ??
      add({ kind: "folder", title: titles.at(-1) ?? "", parentId: folderAt(titles.slice(0, -1)) });
    folders.set(place, id);
    return id;
  }

  function add(node: Pick<BinderNode, "kind" | "title" | "parentId" | "words">): string {
    const meta = createMeta();
    binder.push({ ...meta, ...node, order: binder.length * 1024 });
    return meta.id;
  }
}

export const SAMPLE_NOVEL: Novel = {
  "La llegada/El faro apagado": [
    "# El faro apagado",
    "Nadie subía ya al faro. La escalera tenía ciento doce peldaños y el último farero los había bajado una mañana de abril, con una maleta y sin despedirse.",
    "—No vas a encontrar nada ahí arriba —dijo Tomás desde la barca.",
    "Inés no contestó. Contó los peldaños en voz baja, como quien reza, y al llegar al noventa se le acabó la linterna.",
  ],
  "La llegada/La libreta": [
    "La libreta estaba donde siempre están las cosas que nadie busca: a la vista, sobre la mesa, con la tapa hinchada por la sal.",
    "En la primera página había una fecha y una sola palabra: «Vuelve».",
  ],
  "El invierno/Carta sin sello": [
    "La carta llegó en enero, sin sello y con la letra de su madre.",
    "—Las cartas de los muertos no llevan sello —dijo la cartera, y se rio de su propia ocurrencia hasta que le vio la cara.",
  ],
  "El invierno/Marea baja": [
    "Con la marea baja, el camino al islote quedaba al aire durante cuarenta minutos. Inés lo cruzó en quince.",
    "Los veinticinco restantes los pasó mirando la puerta.",
  ],
  "El invierno/La noche de la sirena": [
    "La sirena sonó tres veces. En el pueblo hacía veinte años que no había sirena.",
  ],
  "Biblia/Inés Arrieta": ["## Ocupación o rol", "Cartógrafa.", "## Miedos", "Las escaleras de caracol."],
  "Biblia/Puerto Viento": ["## Descripción", "Un pueblo de pescadores con más barcas que vecinos."],
  "Notas/Pendiente": ["¿Quién encendió el faro la noche del naufragio?"],
};
