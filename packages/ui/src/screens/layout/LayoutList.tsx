import { type Binder, formatDecimal, type LayoutRecord } from "@marlevo/core";
import { IconButton, LineButton, SideColumn, Strip } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { BringBook } from "./BringBook";
import { bookWords } from "./bookWords";
import { useEscape } from "./useEscape";

interface LayoutListProps {
  readonly layouts: readonly LayoutRecord[];
  readonly currentId: string | undefined;
  readonly onChoose: (id: string) => void;
}

const NOTHING: Binder = [];

/** The books that were brought to be laid out, and the way to bring another. */
export function LayoutList({ layouts, currentId, onChoose }: LayoutListProps) {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const [isBringing, setIsBringing] = useState(false);
  useEscape(isBringing, () => setIsBringing(false));
  return (
    <SideColumn side="left" aria-label={t("layoutScreen.books")}>
      <Strip>
        <h2 className="mlv-heading">{t("layoutScreen.title")}</h2>
        <IconButton expanded={isBringing} onClick={() => setIsBringing(!isBringing)}>
          {t("layoutScreen.bring")}
        </IconButton>
      </Strip>
      {isBringing && <BringBook layouts={layouts} onBrought={onChoose} />}
      {layouts.map(({ id, title, bundle, sourceNodeId }) => {
        const { width, height } = bundle.document.defaultPageSize;
        return (
          <LineButton key={id} current={id === currentId} className="mlv-layouts__book" onClick={() => onChoose(id)}>
            <span className="mlv-own mlv-cut" title={title}>
              {title}
            </span>
            <span className="mlv-small">
              {formatDecimal(width)} × {formatDecimal(height)} mm · {bookWords(binder, sourceNodeId)}
            </span>
          </LineButton>
        );
      })}
    </SideColumn>
  );
}
