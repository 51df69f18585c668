import { type LayoutRecord, nodeText, type SceneContent } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { type ManuscriptSource, parseBlockId } from "@marlevo/layout-engine";
import { useState } from "react";
import { t } from "../../i18n/t";
import type { Step } from "../../state/records/history";
import { useController } from "../../state/useProject";

interface ChapterNamesProps {
  readonly layout: LayoutRecord;
  readonly source: ManuscriptSource | null;
  /** The scenes have another text. */
  readonly onWritten: () => void;
}

/** Word and e-book name their chapters after the scenes. The pages show only what is written, which can be mended here. */
export function ChapterNames({ layout, source, onWritten }: ChapterNamesProps) {
  const { changeScene, layouts } = useController();
  const [isWriting, setWriting] = useState(false);
  const titleStyle = layout.bundle.styles.semanticMap.chapterTitle;
  const isTitle = ({ type, styleId }: ManuscriptSource["blocks"][number]) =>
    type === "chapterTitle" || (styleId !== undefined && styleId === titleStyle);
  if (!source || source.blocks.length === 0 || source.blocks.some(isTitle)) return null;

  const { blocks, sceneNames = {} } = source;
  async function change(edit: typeof withTitle): Promise<void> {
    setWriting(true);
    for (const sceneId of new Set(blocks.map(({ id }) => parseBlockId(id)?.nodeId))) {
      const name = sceneNames[sceneId ?? ""]?.trim();
      if (sceneId && name && !(await changeScene(sceneId, (content) => edit(content, name)))) break; // the notice says why
    }
    onWritten();
    setWriting(false);
  }

  const stepTo = (edit: typeof withTitle, back: typeof withTitle): Step => {
    return () => {
      void change(edit);
      return stepTo(back, edit);
    };
  };

  async function write(): Promise<void> {
    await change(withTitle);
    layouts.remember(layout.id, stepTo(withoutTitle, withTitle));
  }

  return (
    <section className="mlv-panel-section mlv-book-dock__offer">
      <p>{t("layoutScreen.noTitles")}</p>
      <Button disabled={isWriting} onClick={() => void write()}>
        {t("layoutScreen.namesAsTitles")}
      </Button>
    </section>
  );
}

function withTitle(content: SceneContent, name: string): SceneContent {
  const title = { type: "chapterTitle", content: [{ type: "text", text: name }] };
  return { ...content, content: [title, ...content.content] };
}

/** What the author has made of the title since then stays. */
function withoutTitle(content: SceneContent, name: string): SceneContent {
  const [first, ...rest] = content.content;
  const isOurs = first?.type === "chapterTitle" && nodeText(first) === name && rest.length > 0;
  return isOurs ? { ...content, content: rest } : content;
}
