import { isAppUrl } from "../shared/appUrl";
import type { CloseAnswer } from "../shared/events";
import type { CallActivity } from "./ipc/handle";
import type { ShellWindow } from "./shell/shell";

/** A page that shows no sign of life for this long is not going to answer. */
const CLOSE_FLUSH_TIMEOUT_MS = 5000;
/** A slow or sleeping disk may need this long for one save. */
const SLOW_SAVE_MS = 30_000;
const LOOK_AGAIN_MS = 500;
/** A further request so soon after a warning is only an impatient click… */
const WARNING_READ_MS = 1500;
/** …and one much later comes from an author who knows nothing of what fails now. */
const WARNING_LASTS_MS = 60_000;
/** By then the page has said that only the closing copy is missing, and whoever asks again does not want to wait for it. */
const COPY_PATIENCE_MS = 2000;

export interface OpenProject {
  readonly isOpen: boolean;
  /** The last session could not save all of it. */
  readonly cameUnsaved: boolean;
  close(): Promise<void>;
  /** The next start does not begin with it. */
  leaveShut(): Promise<void>;
}

export interface CloseGuard {
  /** Asks from inside the program for what the author asks with the window's button. */
  requestClose(): void;
  /** All is decided: the window goes as soon as its project is closed. */
  readonly isLeaving: boolean;
}

/**
 * Holds every wish to close the window until the page has saved what it holds, and closes the project first.
 * When something could not be saved the window stays open, so that the author can still rescue the text;
 * asked again, it closes all the same.
 */
export function guardClose(window: ShellWindow, project: OpenProject, calls: CallActivity): CloseGuard {
  let isClosing = false;
  let savedAt = Number.POSITIVE_INFINITY;
  let warnedAt = Number.NEGATIVE_INFINITY;

  async function close(): Promise<void> {
    // The closing copy may take as long as it needs, unless the author no longer wants to wait for its disk.
    if (Date.now() - savedAt > COPY_PATIENCE_MS) return window.destroy();
    if (isClosing) return; // A second, impatient request waits for the first.
    isClosing = true;
    const sinceWarning = Date.now() - warnedAt;
    const isWarned = sinceWarning > WARNING_READ_MS && sinceWarning < WARNING_LASTS_MS;
    const answer = !window.isAlive || !project.isOpen ? "saved" : await askPageToSave(window, calls);
    const hasSaved = answer !== "unsaved";
    // It may hang over this very project, or never save it, and would keep the author from all the others at every start.
    const isStuck = answer === "hangs" || (answer === "unsaved" && isWarned && project.cameUnsaved);
    if (isStuck) await project.leaveShut().catch((error) => console.error(error));
    if (hasSaved) {
      savedAt = Date.now();
      await project.close().catch((error) => console.error(error));
    }
    if (hasSaved || isWarned) return window.destroy();
    warnedAt = Date.now();
    isClosing = false;
    window.send("app:stays-open", null);
  }

  const requestClose = () => void close();
  window.on("closeRequest", requestClose);
  return {
    requestClose,
    get isLeaving() {
      return Number.isFinite(savedAt) || !window.isAlive;
    },
  };
}

/** Whether the project closed; a disk that no longer answers is given up. A lock left behind does not keep this computer from opening it again. */
export async function closeInTime(project: OpenProject): Promise<boolean> {
  const closed = project.close().catch((error) => console.error(error));
  const tooLong = new Promise<false>((resolve) => setTimeout(resolve, SLOW_SAVE_MS, false));
  return (await Promise.race([closed, tooLong])) !== false;
}

async function askPageToSave(window: ShellWindow, calls: CallActivity): Promise<CloseAnswer | "hangs"> {
  let answer: CloseAnswer | "hangs" | undefined;
  let stopListening = () => {};
  const answered = new Promise<void>((resolve) => {
    stopListening = window.on("notice", ({ frameUrl }, channel, payload) => {
      if (channel !== "app:close-ready" || !isAppUrl(frameUrl)) return;
      answer ??= payload === "unsaved" ? "unsaved" : "saved";
      resolve();
    });
  });
  const askedAt = Date.now();
  window.send("app:before-close", null);

  while (!answer && window.isAlive) {
    const isSaving = calls.underWay > 0;
    const quietMs = Date.now() - Math.max(askedAt, calls.lastAt);
    if (quietMs >= (isSaving ? SLOW_SAVE_MS : CLOSE_FLUSH_TIMEOUT_MS)) answer = isSaving ? "unsaved" : "hangs";
    else await Promise.race([answered, new Promise((resolve) => setTimeout(resolve, LOOK_AGAIN_MS))]);
  }
  stopListening();
  return answer ?? "saved";
}
