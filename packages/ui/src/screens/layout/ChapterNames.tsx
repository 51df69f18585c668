import { type LayoutRecord, nodeText, type SceneContent } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { type ManuscriptSource, untitledChapters } from "@marlevo/layout-engine";
import { useDeferredValue, useMemo, useState } from "react";
import { t } from "../../i18n/t";
import type { Step } from "../../state/records/history";
import { useController } from "../../state/useProject";
import { missingTitles } from "./layoutLabels";

interface ChapterNamesProps {
  readonly layout: LayoutRecord;
  readonly source: ManuscriptSource | null;
  /** The scenes have another text. */
  readonly onWritten: () => void;
}

/** The pages show only the titles that are written, so those of the outline can be written here. */
export function ChapterNames({ layout, source, onWritten }: ChapterNamesProps) {
  const { changeScene, layouts } = useController();
  const [isWriting, setWriting] = useState(false);
  const text = useDeferredValue(source); // a letter typed on the pages doesn't wait for it
  const { styles } = layout.bundle;
  const chapters = useMemo(() => (text ? untitledChapters(text, styles) : []), [text, styles]);
  if (chapters.length === 0) return null;

  async function change(edit: typeof withTitle): Promise<void> {
    setWriting(true);
    for (const { sceneId, name } of chapters) {
      if (!(await changeScene(sceneId, (content) => edit(content, name)))) break; // the notice says why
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
      <p>{missingTitles(chapters.map(({ name }) => name))}</p>
      <Button disabled={isWriting} onClick={() => void write()}>
        {t("layoutScreen.writeTitles")}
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
