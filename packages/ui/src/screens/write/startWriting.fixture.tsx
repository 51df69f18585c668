import { Frame } from "@marlevo/kit";
import { show } from "@marlevo/kit/testing";
import { expect } from "vitest";
import { page } from "vitest/browser";
import { sceneOf } from "../../editor/openScene.fixture";
import { createMemoryHost } from "../../host/memoryHost";
import type { Novel } from "../../host/novel";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { currentWriteEditor, requestWriteFocus } from "../../state/writeFocus";
import { WriteScreen } from "./WriteScreen";

/** For tests: the write screen with the first scene of a novel open and the keyboard in it. */
export async function startWriting(novel: Novel, host = createMemoryHost()) {
  const opened = await openNovel(novel, host);
  show(
    <ProjectContext value={opened.controller}>
      <Frame>
        <WriteScreen />
      </Frame>
    </ProjectContext>,
  );
  async function goTo(title: string): Promise<void> {
    requestWriteFocus();
    await opened.controller.select(opened.idOf(title));
    await expect.element(openText()).toHaveFocus();
  }
  await goTo(Object.keys(novel)[0]?.split("/").at(-1) ?? "");
  return { ...opened, goTo };
}

export const openText = () => page.getByRole("textbox", { name: "Texto de la escena" });

/** The open scene with its caret, as `sceneOf` gives it. */
export function written(): readonly string[] | null {
  const editor = currentWriteEditor();
  return editor && sceneOf(editor);
}
