import { type BinderNode, formatCount, type LoreSettings } from "@marlevo/core";
import { Button, Entry, Select, Tag, Tags } from "@marlevo/kit";
import { memo, useRef } from "react";
import { FichaImageButton } from "../../../components/images/FichaImageButton";
import { FichaPicture } from "../../../components/images/FichaPicture";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { shownTemplates } from "../loreSections";
import { useOpenFicha } from "../useOpenFicha";

export interface FichaCardProps {
  readonly node: BinderNode;
  /** It has no kind yet, and can be given one. */
  readonly unsorted: boolean;
  readonly lore: LoreSettings | undefined;
}

export const FichaCard = memo(function FichaCard({ node, unsorted, lore }: FichaCardProps) {
  const { setNodeInfo } = useController();
  const openFicha = useOpenFicha();
  const place = useRef<HTMLElement>(null);
  const { id, title, synopsis, tags = [], words = 0 } = node;

  /** The card goes away then, and the keyboard to the next one: there may be many to go through. */
  function sortInto(loreKind: string): void {
    place.current?.closest("li")?.nextElementSibling?.querySelector("select")?.focus();
    setNodeInfo(id, { loreKind });
  }

  return (
    <Entry
      ref={place}
      aria-label={title}
      face={<FichaPicture node={node} />}
      title={title}
      actions={
        <>
          <Button kind="link" onClick={() => void openFicha(id)}>
            {t("lore.fichas.open")}
          </Button>
          <FichaImageButton kind="link" node={node} aria-label={t("lore.fichas.imageFor", { title })}>
            {t("lore.fichas.image")}
          </FichaImageButton>
        </>
      }
    >
      {synopsis && <p className="mlv-own">{synopsis}</p>}
      {tags.length > 0 && (
        <Tags role="list" aria-label={t("lore.viewer.tags")}>
          {tags.map((tag) => (
            <Tag key={tag} role="listitem">
              {tag}
            </Tag>
          ))}
        </Tags>
      )}
      <p className="mlv-small">{t("lore.fichas.words", { value: formatCount(words) })}</p>
      {unsorted && (
        <Select
          quiet
          label={t("lore.fichas.kindOf", { title })}
          value=""
          options={[
            { value: "", text: t("lore.fichas.chooseKind") },
            ...shownTemplates(lore).map((template) => ({ value: template.id, text: template.name })),
          ]}
          onChange={sortInto}
        />
      )}
    </Entry>
  );
});
