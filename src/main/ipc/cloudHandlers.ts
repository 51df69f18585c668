import {
  type ChapterAccess,
  cutTo,
  fieldsOf,
  folderNameFor,
  isId,
  joinPath,
  LostFolderError,
  type MiradelaPublishInput,
  type ProjectService,
  type SyncConflictChoice,
} from "@marlevo/core";
import type { Cloud } from "../cloud/createCloud";
import type { Showcase } from "../cloud/showcase";
import type { Dialogs } from "../shell/shell";
import type { ApprovedFolders } from "./approvedFolders";
import { expectObject, expectString, isListOf } from "./checks";
import type { FamilyHandlers } from "./handlers";
import { pickPlace } from "./pickPlace";

interface CloudHandlersNeeds extends Cloud {
  readonly projects: ProjectService;
  readonly dialogs: Dialogs;
  readonly approved: ApprovedFolders;
}

export function cloudHandlers(needs: CloudHandlersNeeds): FamilyHandlers<"cloud"> {
  const { cloud, cloudBooks, projects, dialogs, approved } = needs;
  return {
    "cloud:status": () => cloud.status(),
    "cloud:sign-in-email": ([email, password]) =>
      cloud.signInEmail(expectString(email, "Correo"), expectString(password, "Contraseña")),
    "cloud:sign-up-email": ([email, password, name]) =>
      cloud.signUpEmail(
        expectString(email, "Correo"),
        expectString(password, "Contraseña"),
        typeof name === "string" ? cutTo(name, 120) : undefined,
      ),
    "cloud:sign-out": () => cloud.signOut(),
    "cloud:send-password-reset": async ([email]) => {
      await cloud.sendPasswordReset(expectString(email, "Correo"));
      return null;
    },
    "cloud:resend-verification": async () => {
      await cloud.resendVerification();
      return null;
    },
    "cloud:refresh-account": () => cloud.refreshAccount(),
    "cloud:list-projects": () => cloudBooks.listCloudProjects(),
    "cloud:set-project-enabled": ([enabled, isSameBook]) => {
      if (typeof enabled !== "boolean") throw new TypeError("Valor inválido");
      return cloud.setProjectSyncEnabled(enabled, isSameBook === true);
    },
    "cloud:sync-now": () => cloud.syncNow(),
    "cloud:look-for-news": async () => {
      await cloud.lookForNews();
      return null;
    },

    /**
     * A book that is here already is only opened, and the author is asked about one that was. Any other gets a folder of its
     * own: one that exists may hold another project.
     */
    "cloud:pull-project": async ([id, givenTitle, isAgain]) => {
      const projectId = cutTo(expectString(id, "Proyecto"), 64);
      const title = cutTo(expectString(givenTitle, "Título"), 120);
      const open = (path: string) => {
        approved.approveProject(path);
        return { path };
      };
      const openFolder = projects.isOpen ? projects.current.path : null;
      const known = await cloudBooks.folderOfCloudProject(projectId, openFolder);
      if (known) return open(known);
      const lost = await cloudBooks.lostFolderOf(projectId);
      if (lost && isAgain !== true) throw new LostFolderError(lost);
      const parent = await pickPlace(dialogs, "Elige dónde guardar la copia local del proyecto");
      if (parent === null) return null;
      const moved = lost && (await cloudBooks.findMoved(projectId, parent));
      if (moved) return open(moved);
      const usual = joinPath(parent, folderNameFor(title));
      if (await cloudBooks.takeUpFolder(projectId, usual)) return open(usual);
      const folder = await projects.freeFolderFor(parent, title);
      await cloudBooks.pullCloudProjectToFolder(projectId, folder);
      return open(folder);
    },
    "cloud:list-conflicts": () => cloud.listConflicts(),
    "cloud:resolve-conflict": ([id, choice]) => {
      const conflictId = expectString(id, "Conflicto");
      if (!isOneOf(CHOICES, choice)) throw new TypeError("Elección de conflicto inválida");
      return cloud.resolveConflict(conflictId, choice);
    },
  };
}

export function miradelaHandlers(showcase: Showcase): FamilyHandlers<"miradela"> {
  const expectWork = (id: unknown) => cutTo(expectString(id, "Obra"), 64);
  return {
    "miradela:load-state": ([workId]) => showcase.miradelaLoadState(expectWork(workId)),
    "miradela:publish": ([input]) => showcase.miradelaPublish(expectPublication(input)),
    "miradela:invite-reader": ([workId, email, name, chapters]) =>
      showcase.miradelaInviteReader(
        expectWork(workId),
        expectUpTo(254, email, "Correo"),
        typeof name === "string" ? cutTo(name, 120) : "",
        chapterAccess(chapters),
      ),
    "miradela:update-reader": ([workId, readerKey, source, status, chapters]) => {
      const work = expectWork(workId);
      const reader = expectUpTo(1500, readerKey, "Lector");
      if (!isOneOf(["active", "revoked"], status)) throw new TypeError("Estado inválido");
      const from = source === "invite" ? source : "application";
      return showcase.miradelaUpdateReader(work, reader, from, status, chapterAccess(chapters));
    },
  };
}

function expectPublication(value: unknown): MiradelaPublishInput {
  const input = expectObject<MiradelaPublishInput>(value, "Publicación");
  const texts = [input.workId, input.title, input.authorName, input.genre, input.series, input.synopsis];
  const isWhole =
    texts.every(isText) &&
    isOneOf(["private", "alpha", "beta", "public"], input.visibility) &&
    [input.betaCap, input.betaDays, input.ebookPrice].every(Number.isFinite) &&
    isListOf(input.sampleParagraphs, 100, isText) &&
    isListOf(input.chapters, 10_000, isChapter);
  if (!isWhole) throw new TypeError("Publicación inválida");
  return input;
}

const isText = (value: unknown): value is string => typeof value === "string";

function isChapter(value: unknown): value is MiradelaPublishInput["chapters"][number] {
  const { id, order, title, paragraphs } = fieldsOf(value);
  return isId(id) && Number.isFinite(order) && isText(title) && isListOf(paragraphs, 100_000, isText);
}

const CHOICES: readonly SyncConflictChoice[] = ["keep-local", "keep-cloud", "keep-both"];

function isOneOf<const T>(values: readonly T[], value: unknown): value is T {
  return (values as readonly unknown[]).includes(value);
}

/** Cut off, it would name somebody else. */
function expectUpTo(maxLength: number, value: unknown, label: string): string {
  const text = expectString(value, label);
  if (text.length > maxLength) throw new TypeError(`${label}: demasiado largo`);
  return text;
}

/** Anything unclear is refused, or a reader of one chapter could open them all. */
function chapterAccess(value: unknown): ChapterAccess {
  if (value === "all") return value;
  if (Array.isArray(value) && value.every((id) => typeof id === "string")) return value;
  throw new TypeError("Capítulos inválidos");
}
