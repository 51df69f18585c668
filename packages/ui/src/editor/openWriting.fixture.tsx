/*
 * Opens a novel through the shared fixture and mounts the scene editor on its controller, so that
 * a test works with real project state. Content flows from the controller through readScene into
 * the editor, and changes, selection and caret spots flow back through callbacks. What openNovel
 * gave is handed on, together with the caret spots.
 */
import type { CaretSpot } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import type { Novel } from "../host/novel";
import { openNovel } from "../state/openNovel.fixture";
import { ProjectContext, useController, useProject } from "../state/useProject";
import { registerWriteEditor } from "../state/writeFocus";
import { savedCaretSpot } from "../state/writingPositions";
import { ReturnChip } from "./ReturnChip";
import { readScene } from "./readScene";
import { SceneEditor } from "./SceneEditor";

/** For tests: a novel whose open scene can be written in, with the least of a screen around it. */
export async function openWriting(novel: Novel) {
  const opened = await openNovel(novel);
  // The same array is handed back, so it goes on filling while the test runs.
  const carets: CaretSpot[] = [];
  show(
    <ProjectContext value={opened.controller}>
      <div style={{ height: 700, overflow: "auto" }}>
        <ReturnChip />
        <Page onCaret={(spot) => carets.push(spot)} />
      </div>
    </ProjectContext>,
  );
  return { ...opened, carets };
}

function Page({ onCaret }: { readonly onCaret: (spot: CaretSpot) => void }) {
  const controller = useController();
  const projectId = useProject(({ manifest }) => manifest?.id ?? "");
  const editing = useProject((state) => state.editing);
  const content = editing && readScene(controller.currentContent() ?? editing.record.content);
  // No scene is open, or readScene refused its content with null.
  if (!content) return null;
  // Scene and load together make the key below: when either changes, a new editor is mounted
  // instead of the old one getting other content.
  const { nodeId, loadKey, isLocked } = editing;
  return (
    <SceneEditor
      key={`${nodeId}/${loadKey}`}
      content={content}
      isLocked={isLocked}
      restore={savedCaretSpot(projectId, nodeId)}
      onChange={(...change) => controller.documentChanged(loadKey, ...change)}
      onSelection={controller.setSelectionWords}
      onEditor={registerWriteEditor}
      onCaret={onCaret}
    />
  );
}
