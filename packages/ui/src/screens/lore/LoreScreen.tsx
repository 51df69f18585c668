import type { Binder, BoardHit } from "@marlevo/core";
import { Columns } from "@marlevo/kit";
import { useEffect, useMemo, useState } from "react";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { BoardsSection } from "./boards/BoardsSection";
import { LoreCategoriesSection } from "./categories/LoreCategoriesSection";
import { LoreKindSection } from "./fichas/LoreKindSection";
import { ImageGallery } from "./images/ImageGallery";
import { LoreMenu } from "./LoreMenu";
import { LoreOverview } from "./LoreOverview";
import "./LoreScreen.css";
import { CATEGORIES, loreSections, OVERVIEW, sectionOfBoard } from "./loreSections";

const NOTHING: Binder = [];

/** Everything about the world of the book, one section at a time. */
export function LoreScreen() {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const lore = useProject((state) => state.manifest?.lore);
  const { loreSection, setLoreSection, setSketchOpenId } = useWorkspace();
  const sections = useMemo(() => loreSections(binder, lore), [binder, lore]);
  /** What the search found. Its section opens on it, once. */
  const [found, setFound] = useState<BoardHit | null>(null);
  // What is hidden or gone shows the overview, and comes back by itself.
  const current = [...sections, CATEGORIES].find(({ id }) => id === loreSection) ?? OVERVIEW;

  // biome-ignore lint/correctness/useExhaustiveDependencies: the section has taken it by then
  useEffect(() => setFound(null), [current.id]);

  function openBoard(hit: BoardHit): void {
    const { id, kind } = hit.board;
    if (kind === "sketch") setSketchOpenId(id);
    setFound(hit);
    setLoreSection(sectionOfBoard(kind));
  }

  function drawPage() {
    const { shows } = current;
    switch (shows.page) {
      case "overview":
        return <LoreOverview sections={sections} onChoose={setLoreSection} onOpenBoard={openBoard} />;
      case "fichas":
        return <LoreKindSection key={shows.kind} kind={shows.kind} />;
      case "boards":
        return <BoardsSection key={shows.kind} kind={shows.kind} found={found} />;
      case "images":
        return <ImageGallery />;
      case "categories":
        return <LoreCategoriesSection />;
    }
  }

  return (
    <Columns className="mlv-lore">
      <LoreMenu sections={sections} current={current} onChoose={setLoreSection} />
      {drawPage()}
    </Columns>
  );
}
