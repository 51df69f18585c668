import {
  type AssetRecord,
  allFichas,
  type Binder,
  type Board,
  filterByText,
  filterEntries,
  findOnBoards,
  foldText,
  type GlossaryEntry,
  isInBible,
  liveImages,
} from "@marlevo/core";
import { EmptyText, LineButton } from "@marlevo/kit";
import { memo, useMemo, useState } from "react";
import { ImageGrid } from "../../components/images/ImageGrid";
import { LongList } from "../../components/list/LongList";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { ImageViewer } from "./images/ImageViewer";
import type { LoreSearchProps } from "./LoreSearch";
import type { LoreSection } from "./loreSections";
import type { FullTextAnswer } from "./useFullText";
import { useOpenFicha } from "./useOpenFicha";

export interface LoreHitsProps extends LoreSearchProps {
  readonly needle: string;
  /** null while it is awaited. */
  readonly answer: FullTextAnswer | null;
}

const NOTHING: Binder = [];

/** What was found, each opening on the spot. */
export const LoreHits = memo(function LoreHits({ needle, answer, sections, onOpenBoard }: LoreHitsProps) {
  const { glossary } = useController();
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const entries = useProject((state) => state.glossary);
  const assets = useProject((state) => state.assets);
  const boards = useProject((state) => state.boards);
  const [openImageId, setOpenImageId] = useState<string | null>(null);
  const openFicha = useOpenFicha();

  const inFichas = useMemo(() => hitsInFichas(binder, needle, answer), [binder, needle, answer]);
  const words = useMemo(() => filterEntries(entries, { query: needle }).map(hitOfWord), [entries, needle]);
  const images = useMemo(() => imagesWith(needle, assets), [assets, needle]);
  const found = useMemo(
    () => findOnBoards(boards, binder, needle).filter(({ board }) => sectionOf(board, sections)),
    [boards, binder, needle, sections],
  );
  const onBoards = useMemo(
    () =>
      found.map(({ board, names }): Hit => {
        return { id: board.id, name: board.name, note: [sectionOf(board, sections)?.name, ...names].join(" · ") };
      }),
    [found, sections],
  );
  const openImage = images.find(({ id }) => id === openImageId);
  const isEmpty = [inFichas, words, images, onBoards].every(({ length }) => length === 0);

  function openBoard(id: string): void {
    const hit = found.find(({ board }) => board.id === id);
    if (hit) onOpenBoard(hit);
  }

  function openWord(id: string): void {
    glossary.openView(id);
    useWorkspace.getState().setMode("write");
  }

  return (
    <div aria-live="polite" className="mlv-lore-search__hits">
      {isEmpty && <EmptyText>{whyEmpty(answer)}</EmptyText>}
      <Hits title={t("lore.search.fichas")} hits={inFichas} onOpen={(id) => void openFicha(id)} />
      <Hits title={t("lore.search.boards")} hits={onBoards} onOpen={openBoard} />
      <Hits title={t("lore.search.words")} hits={words} onOpen={openWord} />
      {images.length > 0 && (
        <section>
          <h2 className="mlv-heading">{t("lore.search.images")}</h2>
          <ImageGrid images={images} labelOf={(name) => t("lore.images.open", { name })} onChoose={setOpenImageId} />
        </section>
      )}
      {openImage && <ImageViewer asset={openImage} onClose={() => setOpenImageId(null)} />}
    </div>
  );
});

interface Hit {
  readonly id: string;
  readonly name: string;
  readonly note: string | undefined;
}

interface HitsProps {
  readonly title: string;
  /** The same array for as long as it says the same. */
  readonly hits: readonly Hit[];
  readonly onOpen: (id: string) => void;
}

const HIT_HEIGHT_PX = 41;

function Hits({ title, hits, onOpen }: HitsProps) {
  if (hits.length === 0) return null;
  return (
    <section>
      <h2 className="mlv-heading">{title}</h2>
      <LongList aria-label={title} items={hits} rowHeightPx={HIT_HEIGHT_PX}>
        {({ id, name, note }) => (
          <LineButton onClick={() => onOpen(id)}>
            <strong className="mlv-own mlv-cut" title={name}>
              {name}
            </strong>{" "}
            {note && <span className="mlv-muted mlv-cut">{note}</span>}
          </LineButton>
        )}
      </LongList>
    </section>
  );
}

/** Those that bear the name, and behind them those that only speak of it. */
function hitsInFichas(binder: Binder, needle: string, answer: FullTextAnswer | null): readonly Hit[] {
  const named = filterByText(allFichas(binder), needle);
  const ids = new Set(named.map(({ id }) => id));
  const inText = (answer?.results ?? []).filter(({ nodeId }) => isInBible(binder, nodeId) && !ids.has(nodeId));
  return [
    ...named.map(({ id, title, synopsis }) => ({ id, name: title, note: synopsis })),
    ...inText.map(({ nodeId, title }) => ({ id: nodeId, name: title, note: t("lore.search.inText") })),
  ];
}

function hitOfWord({ id, term, category }: GlossaryEntry): Hit {
  return { id, name: term, note: category };
}

function sectionOf({ kind }: Board, sections: readonly LoreSection[]): LoreSection | undefined {
  return sections.find(({ shows }) => shows.page === "boards" && shows.kind === kind);
}

function imagesWith(needle: string, assets: readonly AssetRecord[]): readonly AssetRecord[] {
  const folded = foldText(needle);
  return liveImages(assets).filter(({ name, tags = [] }) =>
    [name, ...tags].some((text) => foldText(text).includes(folded)),
  );
}

/** While the texts are being searched, nobody knows yet that there is nothing. */
function whyEmpty(answer: FullTextAnswer | null): string {
  if (!answer) return t("search.loading");
  return t(answer.failed ? "search.failed" : "lore.search.none");
}
