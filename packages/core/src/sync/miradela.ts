export type MiradelaVisibility = "private" | "alpha" | "beta" | "public";

/** "all", or the ids of the chapters that a reader may open. */
export type ChapterAccess = "all" | readonly string[];

export interface MiradelaReader {
  readonly id: string;
  readonly email: string;
  readonly name: string;
  readonly role: "alpha" | "beta";
  readonly status: "pending" | "active" | "revoked";
  readonly allowedChapters: ChapterAccess;
  readonly source: "application" | "invite";
  readonly updatedAt: string;
}

export interface MiradelaChapterPulse {
  readonly chapterId: string;
  readonly chapterTitle: string;
  readonly counts: {
    readonly atrapo: number;
    readonly gusto: number;
    readonly emociono: number;
    readonly perdi: number;
  };
  readonly notes: readonly {
    readonly id: string;
    readonly readerName: string;
    readonly paragraphIndex: number;
    readonly paragraphExcerpt: string;
    readonly comment: string;
    readonly createdAt: string;
  }[];
}

interface MiradelaWork {
  readonly workId: string;
  readonly title: string;
  readonly authorName: string;
  readonly genre: string;
  readonly series: string;
  readonly synopsis: string;
  readonly visibility: MiradelaVisibility;
  readonly betaCap: number;
  readonly betaDays: number;
  readonly betaAutoApprove: boolean;
  readonly requireNda: boolean;
  readonly ebookPrice: number;
  readonly sampleParagraphs: readonly string[];
}

/** The author's work on the reading showcase, with its readers and their reactions. */
export interface MiradelaWorkState extends MiradelaWork {
  readonly published: boolean;
  readonly betaTaken: number;
  readonly coverUrl: string;
  readonly publishedChapterIds: readonly string[];
  readonly readers: readonly MiradelaReader[];
  readonly pulse: readonly MiradelaChapterPulse[];
  readonly updatedAt: string | null;
}

export interface MiradelaPublishInput extends MiradelaWork {
  readonly chapters: readonly {
    readonly id: string;
    readonly order: number;
    readonly title: string;
    readonly paragraphs: readonly string[];
  }[];
}
