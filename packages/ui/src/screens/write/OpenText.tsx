import type { SceneContent } from "@marlevo/core";
import { EmptyText } from "@marlevo/kit";
import { type ReactNode, useState } from "react";
import { readScene } from "../../editor/readScene";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";

/** What the editors of the open scene begin with, read once: the key names its load. */
export function OpenText({ children }: { readonly children: (content: SceneContent) => ReactNode }) {
  const { currentContent } = useController();
  const [content] = useState(() => {
    const text = currentContent();
    return text && readScene(text);
  });
  return content ? children(content) : <EmptyText>{t("manuscript.unknown")}</EmptyText>;
}
