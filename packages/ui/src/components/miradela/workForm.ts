/*
 * Defines what an author can edit about a work and works out its starting values. workFormOf
 * begins with the defaults unless the work is published; then it keeps what was published and
 * fills the gaps from the project, the account and the defaults. Either way the chosen chapters
 * are ids from `sceneIds`, in that order.
 */
import type { CloudStatus, MiradelaPublishInput, MiradelaWorkState, ProjectManifest } from "@marlevo/core";
import { t } from "../../i18n/t";

/** What the author says of a work before it is shown. */
export interface WorkForm
  extends Pick<
    MiradelaPublishInput,
    | "title"
    | "authorName"
    | "genre"
    | "series"
    | "synopsis"
    | "visibility"
    | "betaCap"
    | "betaDays"
    | "betaAutoApprove"
    | "requireNda"
  > {
  readonly chapterIds: readonly string[];
}

export const GENRES = ["Fantasía", "Ciencia ficción", "Romance", "Terror", "Policial", "Histórica", "Narrativa"];
export const BETA_CAP = 50;
export const BETA_DAYS = 14;

/** As it is shown already, or as a work begins. */
export function workFormOf(
  work: MiradelaWorkState | null,
  { title }: ProjectManifest,
  account: CloudStatus,
  sceneIds: readonly string[],
): WorkForm {
  // An empty string falls through as well as a missing value: first the display name, then the
  // part of the e-mail before the @, then a translated default.
  const authorName = account.displayName || account.email?.split("@")[0] || t("miradela.defaultAuthor");
  if (!work?.published) {
    return {
      title,
      authorName,
      genre: GENRES[0] ?? "",
      series: "",
      synopsis: "",
      visibility: "beta",
      betaCap: BETA_CAP,
      betaDays: BETA_DAYS,
      betaAutoApprove: false,
      requireNda: true,
      chapterIds: sceneIds,
    };
  }
  const shown = new Set(work.publishedChapterIds);
  // The spread comes first so that the lines after it can replace an empty title or a 0. Published
  // ids without a scene drop out: a and x with scenes a, b give [a]. With no published ids at all,
  // every scene is ticked.
  return {
    ...work,
    title: work.title || title,
    authorName: work.authorName || authorName,
    betaCap: work.betaCap || BETA_CAP,
    betaDays: work.betaDays || BETA_DAYS,
    chapterIds: shown.size > 0 ? sceneIds.filter((id) => shown.has(id)) : sceneIds,
  };
}
