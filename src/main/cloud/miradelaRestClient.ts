/*
 * Reads how a work stands in the showcase, publishes it and decides which readers may open which
 * chapters. Each change writes first and ends in loadState, so the caller gets back what the
 * database then holds. Readers live in two collections, one for applications and one for
 * invitations, and setAccess changes the access in both. The functions after the class turn
 * documents into typed values and fill the gaps with defaults.
 */
import {
  type ChapterAccess,
  type MiradelaChapterPulse,
  type MiradelaPublishInput,
  type MiradelaReader,
  type MiradelaWorkState,
  reasonOf,
} from "@marlevo/core";
import { type CloudLine, openCloudLine } from "./cloudHttp";
import {
  boolVal,
  type CloudDocument,
  createDocumentDatabase,
  intVal,
  RefusedError,
  strVal,
  type TypedFields,
  textsVal,
  typed,
} from "./documentDatabase";
import type { FirebaseConfig } from "./firebaseConfig";
import { type PublishedChapter, publishWork, visibilityOf } from "./publishWork";

export interface MiradelaAuth {
  readonly uid: string;
  readonly email: string;
  readonly displayName: string;
  readonly emailVerified: boolean;
  readonly idToken: string;
}

/**
 * What the author can set. "pending" is not among them: it is only how an application without a
 * decision is read.
 */
type ReaderStatus = "active" | "revoked";

const UNCONFIRMED = "Verificá tu correo electrónico antes de publicar obras en La Miradela.";
const PERHAPS_OF_OTHERS =
  "Esta cuenta no tiene permiso para ver la obra en La Miradela. Si la publicaste con otra cuenta, iniciá sesión con ella; si no, verificá que tu correo esté confirmado y volvé a iniciar sesión.";

/** The author's side of the reading showcase: what is shown there, and to whom. */
export class DesktopMiradelaRestClient {
  private readonly database;

  constructor(
    private readonly getAuth: () => Promise<MiradelaAuth>,
    config: FirebaseConfig,
    ask: CloudLine = openCloudLine(),
    private readonly now = () => new Date(),
  ) {
    // Goes back to getAuth whenever a token is needed, so none is kept here that could grow old.
    const getIdToken = async () => (await getAuth()).idToken;
    this.database = createDocumentDatabase({ config, getIdToken, ask });
  }

  async loadState(workId: string): Promise<MiradelaWorkState> {
    // Only a refusal gets the longer explanation, with the first error kept as its cause. Other
    // errors pass through unchanged.
    return this.readState(workId).catch((error) => {
      throw error instanceof RefusedError ? new Error(PERHAPS_OF_OTHERS, { cause: error }) : error;
    });
  }

  private async readState(workId: string): Promise<MiradelaWorkState> {
    const work = await this.database.get(["works", workId], "No se pudo consultar La Miradela");
    if (!work) return unpublished(workId, await this.getAuth());
    // None of the four lists needs another, so they are read at the same time. If the chapters or
    // the readers fail, the whole state fails, since access could not be judged without them.
    const [chapters, readers, reactions, notes] = await Promise.all([
      this.publishedChapters(workId),
      this.listReaders(workId),
      // What readers say is no reason to keep the author from changing who may read.
      this.list(workId, "reactions").catch(() => []),
      this.list(workId, "notes").catch(() => []),
    ]);
    // Only this view joins a person's documents. inviteReader and updateReader work on the full
    // list from listReaders, because a document hidden here may still open chapters.
    return {
      ...workFrom(workId, work.fields),
      publishedChapterIds: chapters.map(({ id }) => id),
      readers: listedOnce(readers),
      pulse: pulseOf(chapters, reactions, notes),
    };
  }

  async publish(input: MiradelaPublishInput): Promise<MiradelaWorkState> {
    const { uid, emailVerified } = await this.getAuth();
    // Checked before anything is written, so a refusal leaves the work as it was.
    if (!emailVerified) throw new Error(UNCONFIRMED);
    const publishedChapters = (workId: string) => this.publishedChapters(workId);
    await publishWork({ database: this.database, uid, now: this.now(), publishedChapters }, input);
    // By now the work is written. A failed reading gets a message of its own, so that it is not
    // taken for a failed publication.
    return this.loadState(input.workId).catch((error) => {
      throw new Error(`La obra ya quedó como la elegiste, pero no se pudo volver a leer. ${reasonOf(error)}`);
    });
  }

  async inviteReader(
    workId: string,
    givenEmail: string,
    name: string,
    allowedChapters: ChapterAccess,
  ): Promise<MiradelaWorkState> {
    // "all" is text of length 3 and passes; only an empty list of chapters is turned away.
    if (allowedChapters.length === 0) throw new Error("Elegí al menos un capítulo para este lector.");
    // Lower case, like the addresses that applicantFrom and guestFrom give, or the comparison with
    // reader.email below would miss.
    const email = givenEmail.trim().toLowerCase();
    const readerName = name.trim() || email.split("@")[0] || "Invitado";
    // The key comes from the address alone, so inviting somebody again writes to the same
    // document. As the status is written as active, this also reopens an invitation that was
    // revoked.
    const path = ["works", workId, "invites", encodeInviteKey(email)];
    const invitation = { email, readerName, role: "alpha", status: "active", allowedChapters };
    const fields = typed({ ...invitation, updatedAt: this.now().toISOString() });
    await this.database.write(path, fields, "No se pudo registrar la invitación");
    // An application that was approved would go on opening what it opened; any other may be a stranger's under this address.
    const isApproved = (reader: MiradelaReader) => reader.email === email && reader.status === "active";
    // Read after the write, so the new invitation is in the list as well and simply gets the same
    // access once more.
    const approved = (await this.listReaders(workId)).filter(isApproved);
    await this.setAccess(workId, approved, "active", allowedChapters);
    return this.loadState(workId);
  }

  /**
   * Who applied and was also invited has two documents, and either of them opens the chapters: both are closed. But anybody
   * can apply under a friend's address, so only the one that the author chose is opened, or turned away.
   */
  async updateReader(
    workId: string,
    readerKey: string,
    source: MiradelaReader["source"],
    status: ReaderStatus,
    allowedChapters: ChapterAccess,
  ): Promise<MiradelaWorkState> {
    const readers = await this.listReaders(workId);
    // The source has to match too: an id is only unique within its own collection.
    const reader = readers.find((each) => each.id === readerKey && each.source === source);
    if (!reader) throw new Error("Ese lector ya no está en la lista.");
    // Take a guest who also has an application under the same address. Revoking the guest closes
    // both documents, whatever state the application is in. Turning down the application while it
    // is pending touches only that one, and the invitation stays open.
    const isCut = status === "revoked" && reader.status !== "pending";
    const changed = isCut ? readers.filter((each) => each.email === reader.email) : [reader];
    await this.setAccess(workId, changed, status, allowedChapters);
    return this.loadState(workId);
  }

  private async setAccess(
    workId: string,
    readers: readonly MiradelaReader[],
    status: ReaderStatus,
    allowedChapters: ChapterAccess,
  ): Promise<void> {
    const fields = typed({ status, allowedChapters, updatedAt: this.now().toISOString() });
    // One write after another: the first that fails ends the loop and is thrown. An empty list
    // writes nothing, as when a new guest has no approved application.
    for (const { id, source } of readers) {
      const path = ["works", workId, COLLECTIONS[source], id];
      await this.database.write(path, fields, "No se pudo actualizar el permiso del lector", Object.keys(fields));
    }
  }

  /** One for each document, so the same person may come twice. */
  private async listReaders(workId: string): Promise<readonly MiradelaReader[]> {
    // Applications come before invitations, and listedOnce relies on that order when both are
    // active. Invitations without an address are dropped, while an application without one is kept
    // under its id.
    const [applications, invites] = await Promise.all([this.list(workId, "access"), this.list(workId, "invites")]);
    const now = this.now().toISOString();
    return [
      ...applications.map((document) => applicantFrom(document, now)),
      ...invites.filter(({ fields }) => strVal(fields.email) !== "").map((document) => guestFrom(document, now)),
    ];
  }

  private async publishedChapters(workId: string): Promise<readonly PublishedChapter[]> {
    // A chapter with a deletedAt still has its document but no longer counts as published.
    const chapters = (await this.list(workId, "chapters")).filter(({ fields }) => strVal(fields.deletedAt) === "");
    return chapters
      .map(({ id, fields }) => ({ id, title: strVal(fields.title) || "Capítulo", order: intVal(fields.order) }))
      .sort((a, b) => a.order - b.order);
  }

  private list(workId: string, collection: string): Promise<readonly CloudDocument[]> {
    return this.database.list(["works", workId, collection], "No se pudo consultar La Miradela");
  }
}

/**
 * Leads from a reader's source back to the collection its document is in, which setAccess needs to
 * write to the right one.
 */
const COLLECTIONS = { application: "access", invite: "invites" } as const;

/**
 * encodeURIComponent turns "@" into "%40" but leaves dots alone, so these are replaced by hand.
 * The result is the id of the stored document: with another encoding, inviting a known guest would
 * make a second document beside the first.
 */
export function encodeInviteKey(email: string): string {
  return encodeURIComponent(email.trim().toLowerCase()).replaceAll(".", "%2E");
}

function unpublished(workId: string, { displayName, email }: MiradelaAuth): MiradelaWorkState {
  const authorName = displayName || email.split("@")[0] || "Autor Tindra";
  // Goes through workFrom so that a work not yet published starts with the same defaults as a
  // published one. published must then be set after the spread, because workFrom gives true.
  const work = workFrom(workId, typed({ authorName, visibility: "beta" }));
  return { ...work, published: false, publishedChapterIds: [], readers: [], pulse: [] };
}

/**
 * Defaults stand in for settings the document lacks: 50 places, 14 days and an NDA required. An
 * empty updatedAt becomes null.
 */
function workFrom(workId: string, fields: TypedFields) {
  return {
    workId,
    published: true,
    title: strVal(fields.title),
    authorName: strVal(fields.authorName),
    genre: strVal(fields.genre, "Fantasía"),
    series: strVal(fields.series),
    synopsis: strVal(fields.synopsis),
    visibility: visibilityOf(fields),
    betaCap: intVal(fields.betaCap, 50),
    betaTaken: intVal(fields.betaTaken),
    betaDays: intVal(fields.betaDays, 14),
    betaAutoApprove: boolVal(fields.betaAutoApprove),
    requireNda: boolVal(fields.requireNda, true),
    ebookPrice: intVal(fields.ebookPrice),
    coverUrl: strVal(fields.coverUrl),
    sampleParagraphs: textsVal(fields.sampleParagraphs) ?? [],
    updatedAt: strVal(fields.updatedAt) || null,
  };
}

function applicantFrom({ id, fields }: CloudDocument, now: string): MiradelaReader {
  // An application without an address takes its id instead. Otherwise all such applicants would
  // share an empty address, and be listed, or revoked, as one person.
  const email = strVal(fields.readerEmail).toLowerCase();
  // Only the two known decisions are taken over. A missing or unknown status reads as pending, so
  // it never passes for an approval.
  const status = strVal(fields.status);
  return {
    id,
    email: email || id,
    name: strVal(fields.readerName) || email || "Lector",
    role: strVal(fields.role) === "alpha" ? "alpha" : "beta",
    status: status === "active" || status === "revoked" ? status : "pending",
    allowedChapters: accessFrom(fields.allowedChapters),
    source: "application",
    updatedAt: strVal(fields.grantedAt) || strVal(fields.appliedAt) || now,
  };
}

/**
 * The reverse of an application: an invitation counts as active unless it says revoked, because
 * writing it was already the author's decision. listReaders has dropped those without an address,
 * so email is not empty here.
 */
function guestFrom({ id, fields }: CloudDocument, now: string): MiradelaReader {
  const email = strVal(fields.email).toLowerCase();
  return {
    id,
    email,
    name: strVal(fields.readerName) || email.split("@")[0] || "Invitado",
    role: "alpha",
    status: strVal(fields.status) === "revoked" ? "revoked" : "active",
    allowedChapters: accessFrom(fields.allowedChapters),
    source: "invite",
    updatedAt: strVal(fields.updatedAt) || now,
  };
}

/** An applicant for whom nobody has chosen yet asks for the whole work. A choice that cannot be read opens nothing. */
function accessFrom(value: unknown): ChapterAccess {
  // No value or "all" gives the whole work and a list of texts gives those chapters. Anything else
  // gives an empty list.
  return value === undefined || strVal(value) === "all" ? "all" : (textsVal(value) ?? []);
}

/** Who still waits for an answer is listed apart: it may be somebody else. Otherwise the document that opens stands for both. */
function listedOnce(readers: readonly MiradelaReader[]): readonly MiradelaReader[] {
  const people = new Map<string, MiradelaReader>();
  for (const reader of readers) {
    // With its id in the key, each pending application keeps an entry of its own, even beside an
    // active reader with the same address.
    const key = reader.status === "pending" ? `${reader.email} ${reader.id}` : reader.email;
    const known = people.get(key);
    // A revoked application followed by an active invitation shows the invitation, in the place
    // the application had. If both are active, the first one stays, which is the application.
    if (!known || (known.status !== "active" && reader.status === "active")) people.set(key, reader);
  }
  return [...people.values()];
}

function pulseOf(
  chapters: readonly PublishedChapter[],
  reactions: readonly CloudDocument[],
  notes: readonly CloudDocument[],
): readonly MiradelaChapterPulse[] {
  // Goes by the published chapters and in their order, so reactions and notes to a chapter that
  // was withdrawn are not shown. A chapter without any still gets an entry, with zeros.
  return chapters.map(({ id: chapterId, title: chapterTitle }) => {
    const isOfChapter = ({ fields }: CloudDocument) => strVal(fields.chapterId) === chapterId;
    const kinds = reactions.filter(isOfChapter).map(({ fields }) => strVal(fields.reaction));
    // Counts exact matches only: a reaction of another kind is in none of the four figures.
    const count = (kind: string) => kinds.filter((each) => each === kind).length;
    return {
      chapterId,
      chapterTitle,
      counts: { atrapo: count("atrapo"), gusto: count("gusto"), emociono: count("emociono"), perdi: count("perdi") },
      notes: notes.filter(isOfChapter).map(({ id, fields }) => ({
        id,
        readerName: strVal(fields.readerName) || "Lector",
        paragraphIndex: intVal(fields.paragraphIndex),
        paragraphExcerpt: strVal(fields.paragraphExcerpt),
        comment: strVal(fields.comment),
        createdAt: strVal(fields.createdAt),
      })),
    };
  });
}
