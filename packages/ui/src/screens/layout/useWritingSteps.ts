import { isSame, type LayoutBundle } from "@marlevo/core";
import type { FilledPage } from "@marlevo/layout-ui";
import { useRef } from "react";
import type { StoryPiece } from "../../state/projectController";
import type { Step } from "../../state/records/history";
import { useController } from "../../state/useProject";
import { insertOwnPage } from "./insertOwnPage";

type ChangeBundle = (bundle: LayoutBundle) => LayoutBundle;

/** What is written on the pages is taken back as whatever else is done there: a finished piece is one step among the others. */
export function useWritingSteps(layoutId: string) {
  const controller = useController();
  const { layouts, storyStep } = controller;
  /** A page that was empty until the author began to write on it. Both are one step. */
  const ownPage = useRef<{ readonly piece: StoryPiece; readonly toPage: Step }>(null);

  function pageStep(to: ChangeBundle, back: ChangeBundle): Step {
    return () => {
      void layouts.update(layoutId, to, { history: "part" });
      return pageStep(back, to);
    };
  }

  return {
    keep(written: StoryPiece): void {
      const own = ownPage.current;
      ownPage.current = null;
      const isWritten = !isSame(written.before, written.after);
      if (own && own.piece.nodeId !== written.nodeId) {
        layouts.remember(layoutId, together(own.toPage, storyStep(own.piece))); // the author went on before it opened
        if (isWritten) layouts.remember(layoutId, storyStep(written));
      } else if (own && isWritten) {
        layouts.remember(layoutId, together(own.toPage, storyStep({ ...own.piece, after: written.after })));
      } else if (own) together(own.toPage, storyStep(own.piece))();
      else if (isWritten) layouts.remember(layoutId, storyStep(written));
    },
    async fillPage({ boundary, fill, empty }: FilledPage): Promise<boolean> {
      const piece = await insertOwnPage(controller, boundary);
      if (!piece) return false;
      const toPage = pageStep(empty, fill);
      ownPage.current = { piece, toPage };
      await layouts.update(layoutId, fill, { history: "part" });
      return true;
    },
  };
}

function together(first: Step, second: Step): Step {
  return () => {
    const [one, other] = [first(), second()];
    return one && other ? together(one, other) : (one ?? other);
  };
}
