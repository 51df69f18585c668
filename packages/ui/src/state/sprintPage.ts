import { sprintTitle } from "@marlevo/core";
import { createSerialQueue } from "./project/serialQueue";
import type { ProjectController } from "./projectController";

/** What is written in one go, against the clock. However often it is saved, it stays one text of the project. */
export interface SprintPage {
  write(text: string): void;
  /** false when it could not be saved; the author has been told. */
  save(): Promise<boolean>;
  /** Before the end: the author is told where to find what was written. */
  leave(): Promise<void>;
  /** Of the saved text; empty as long as there is none. */
  title(): string;
  /** What was saved of it goes into the trash. */
  discard(): Promise<void>;
}

export function createSprintPage({ saveCreative, tellSprintKept, trash }: ProjectController): SprintPage {
  const queue = createSerialQueue();
  let written = "";
  let saved = NOTHING;

  const save = () =>
    queue.run(async () => {
      const text = written;
      if (text === "" || text === saved.text) return true;
      const title = saved.title || sprintTitle(new Date());
      const id = await saveCreative("Sprints", title, text.split(/[\r\n]+/), saved.id);
      if (id === null) return false;
      saved = { id, title, text };
      return true;
    });

  return {
    write(text) {
      written = text.trim();
    },
    save,
    async leave() {
      if ((await save()) && saved.id) tellSprintKept(saved.id);
    },
    title: () => saved.title,
    discard: () =>
      queue.run(async () => {
        if (saved.id) trash(saved.id);
        written = "";
        saved = NOTHING;
      }),
  };
}

const NOTHING = { id: "", title: "", text: "" };
