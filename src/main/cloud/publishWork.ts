import { cutTo, type MiradelaPublishInput, type MiradelaVisibility, reasonOf } from "@marlevo/core";
import { type DocumentDatabase, strVal, type TypedFields, typed } from "./documentDatabase";

export interface PublishedChapter {
  readonly id: string;
  readonly title: string;
  readonly order: number;
}

interface PublishNeeds {
  readonly database: DocumentDatabase;
  readonly uid: string;
  readonly now: Date;
  /** Those that readers see at this moment. */
  readonly publishedChapters: (workId: string) => Promise<readonly PublishedChapter[]>;
}

const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * What narrows who may read comes first and what widens it last: wherever the line breaks, nobody reads what was neither open to
 * them before nor is to be now. The failure says what can be seen at that moment.
 */
export async function publishWork(needs: PublishNeeds, input: MiradelaPublishInput): Promise<void> {
  const { database, uid, now } = needs;
  const { workId, chapters, visibility } = input;
  const path = ["works", workId];
  const updatedAt = now.toISOString();
  const known = await database.get(path, "No se pudo consultar La Miradela");
  if (known && ![uid, ""].includes(strVal(known.fields.ownerId))) throw new Error(OF_OTHERS);
  const before = known && strVal(known.fields.deletedAt) === "" ? visibilityOf(known.fields) : null;
  const inSight = new Map((known ? await needs.publishedChapters(workId) : []).map(({ id, title }) => [id, title]));
  const chosen = new Set(chapters.map(({ id }) => id));
  const withdrawn = new Map([...inSight].filter(([id]) => !chosen.has(id)));
  let readers = READERS[before ?? "private"];

  async function setVisibility(): Promise<void> {
    readers = `${readers}, o ya ${READERS[visibility]}`; // an answer that never comes leaves both possible
    const fields = typed({ visibility, deletedAt: null, updatedAt });
    await database.write(path, fields, "No se pudo cambiar quién puede leer la obra", Object.keys(fields));
    readers = READERS[visibility];
  }

  async function describe(): Promise<void> {
    const own = typed({ ownerId: uid, ...ownFields(input, now), updatedAt });
    const action = "No se pudo publicar la ficha en La Miradela";
    // The rest of a work that is there already belongs to its readers and to the showcase.
    if (known) return database.write(path, own, action, Object.keys(own));
    const first = { betaTaken: 0, readsCount: 0, coverUrl: "", bannerUrl: "", createdAt: updatedAt, deletedAt: null };
    return database.write(path, { ...own, ...typed({ ...first, visibility: "private" }) }, action);
  }

  const isNarrower = before !== null && VISIBILITIES.indexOf(visibility) < VISIBILITIES.indexOf(before);
  try {
    if (isNarrower) await setVisibility();
    for (const [id, title] of withdrawn) {
      const action = `No se pudo retirar el capítulo «${title}»`;
      await database.write([...path, "chapters", id], typed({ deletedAt: updatedAt }), action, ["deletedAt"]);
      withdrawn.delete(id);
      inSight.delete(id);
    }
    await describe();
    for (const { id, order, title, paragraphs } of chapters) {
      const chapter = typed({ id, order, title: cutTo(title, 180), paragraphs, updatedAt, deletedAt: null });
      inSight.set(id, title);
      await database.write([...path, "chapters", id], chapter, `Error al subir el capítulo «${title}»`);
    }
    if (!isNarrower && visibility !== before) await setVisibility();
  } catch (error) {
    const seen = readers === READERS.private ? "" : chaptersInSight(inSight.size, [...withdrawn.values()]);
    throw new Error(`${reasonOf(error)} Ahora la obra está ${readers}${seen}.`, { cause: error });
  }
}

const OF_OTHERS = "Esta obra se publicó con otra cuenta. Iniciá sesión con ella para cambiarla.";

/** From nobody to everybody. */
const VISIBILITIES: readonly MiradelaVisibility[] = ["private", "alpha", "beta", "public"];

const READERS: Readonly<Record<MiradelaVisibility, string>> = {
  private: "cerrada para todos",
  alpha: "abierta solo a tus invitados",
  beta: "abierta a tus invitados y a los lectores que apruebes",
  public: "abierta a todos",
};

function chaptersInSight(count: number, withdrawn: readonly string[]): string {
  const chapters = `, con ${count} ${count === 1 ? "capítulo" : "capítulos"} a la vista`;
  if (withdrawn.length === 0) return chapters;
  const titles = withdrawn.slice(0, 3).map((title) => `«${title}»`);
  return `${chapters}, también ${titles.join(", ")}${withdrawn.length > 3 ? "…" : ""}, que querías retirar`;
}

export function visibilityOf({ visibility }: TypedFields): MiradelaVisibility {
  return VISIBILITIES.find((each) => each === strVal(visibility)) ?? "private";
}

function ownFields(input: MiradelaPublishInput, now: Date) {
  const { title, authorName, genre, series, synopsis, betaCap, betaDays } = input;
  return {
    title: cutTo(title.trim(), 160),
    authorName: cutTo(authorName.trim(), 120),
    genre,
    series: cutTo(series.trim(), 140),
    synopsis: cutTo(synopsis.trim(), 2000),
    betaCap,
    betaDays,
    betaEndsAt: new Date(now.getTime() + betaDays * DAY_MS).toISOString(),
    betaAutoApprove: input.betaAutoApprove,
    requireNda: input.requireNda,
    ebookPrice: input.ebookPrice,
    chapterCount: input.chapters.length,
    sampleParagraphs: input.sampleParagraphs.slice(0, 6),
  };
}
