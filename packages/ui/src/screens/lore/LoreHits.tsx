import {
  type AssetRecord,
  allFichas,
  type Binder,
  filterByText,
  filterEntries,
  findOnBoards,
  foldText,
  isInBible,
  liveImages,
} from "@marlevo/core";
import { EmptyText, LineButton } from "@marlevo/kit";
import { type ReactNode, useState } from "react";
import { ImageGrid } from "../../components/images/ImageGrid";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { ImageViewer } from "./images/ImageViewer";
import type { LoreSearchProps } from "./LoreSearch";
import type { FullTextAnswer } from "./useFullText";
import { useOpenFicha } from "./useOpenFicha";

export interface LoreHitsProps extends LoreSearchProps {
  readonly needle: string;
  /** null while it is awaited. */
  readonly answer: FullTextAnswer | null;
}

const NOTHING: Binder = [];

/** What was found, each opening on the spot. */
export function LoreHits({ needle, answer, sections, onOpenBoard }: LoreHitsProps) {
  const { glossary } = useController();
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const entries = useProject((state) => state.glossary);
  const assets = useProject((state) => state.assets);
  const boards = useProject((state) => state.boards);
  const [openImageId, setOpenImageId] = useState<string | null>(null);
  const openFicha = useOpenFicha();

  const fichas = filterByText(allFichas(binder), needle);
  const inText = (answer?.results ?? []).filter(
    ({ nodeId }) => isInBible(binder, nodeId) && !fichas.some(({ id }) => id === nodeId),
  );
  const words = filterEntries(entries, { query: needle });
  const images = imagesWith(needle, assets);
  const openImage = images.find(({ id }) => id === openImageId);
  const onBoards = findOnBoards(boards, binder, needle).flatMap((hit) => {
    const section = sections.find(({ shows }) => shows.page === "boards" && shows.kind === hit.board.kind);
    return section ? [{ ...hit, section }] : [];
  });
  const isEmpty = [fichas, inText, words, images, onBoards].every(({ length }) => length === 0);

  function openWord(id: string): void {
    glossary.openView(id);
    useWorkspace.getState().setMode("write");
  }

  return (
    <div aria-live="polite" className="mlv-lore-search__hits">
      {isEmpty && <EmptyText>{whyEmpty(answer)}</EmptyText>}
      <Group title={t("lore.search.fichas")}>
        {fichas.map(({ id, title, synopsis }) => (
          <Hit key={id} name={title} note={synopsis} onOpen={() => void openFicha(id)} />
        ))}
        {inText.map(({ nodeId, title }) => (
          <Hit key={nodeId} name={title} note={t("lore.search.inText")} onOpen={() => void openFicha(nodeId)} />
        ))}
      </Group>
      <Group title={t("lore.search.boards")}>
        {onBoards.map(({ section, ...hit }) => (
          <Hit
            key={hit.board.id}
            name={hit.board.name}
            note={[section.name, ...hit.names].join(" · ")}
            onOpen={() => onOpenBoard(hit)}
          />
        ))}
      </Group>
      <Group title={t("lore.search.words")}>
        {words.map(({ id, term, category }) => (
          <Hit key={id} name={term} note={category} onOpen={() => openWord(id)} />
        ))}
      </Group>
      {images.length > 0 && (
        <section>
          <h2 className="mlv-heading">{t("lore.search.images")}</h2>
          <ImageGrid images={images} labelOf={(name) => t("lore.images.open", { name })} onChoose={setOpenImageId} />
        </section>
      )}
      {openImage && <ImageViewer asset={openImage} onClose={() => setOpenImageId(null)} />}
    </div>
  );
}

function Group({ title, children }: { readonly title: string; readonly children: readonly ReactNode[] }) {
  if (children.flat().length === 0) return null;
  return (
    <section>
      <h2 className="mlv-heading">{title}</h2>
      <ul aria-label={title}>{children}</ul>
    </section>
  );
}

interface HitProps {
  readonly name: string;
  readonly note: string | undefined;
  readonly onOpen: () => void;
}

function Hit({ name, note, onOpen }: HitProps) {
  return (
    <li>
      <LineButton onClick={onOpen}>
        <strong className="mlv-own">{name}</strong> {note && <span className="mlv-muted mlv-cut">{note}</span>}
      </LineButton>
    </li>
  );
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
