/*
 * Lists the conflicts as buttons, each with its name and kind, and reports the id of the one
 * pressed. The choice itself is kept by the caller.
 */
import type { SyncConflict } from "@marlevo/core";
import { LineButton } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { nameOfConflict } from "./nameOfConflict";

export interface ConflictListProps {
  readonly conflicts: readonly SyncConflict[];
  /**
   * Compared with each conflict's id; if none matches, no line is marked as current.
   */
  readonly activeId: string;
  readonly onPick: (id: string) => void;
}

export function ConflictList({ conflicts, activeId, onPick }: ConflictListProps) {
  return (
    <nav aria-label={t("conflicts.list")} className="mlv-conflicts__list">
      {conflicts.map((conflict) => {
        // Also serves as the tooltip, for a name too long for its line.
        const name = nameOfConflict(conflict);
        return (
          <LineButton key={conflict.id} current={conflict.id === activeId} onClick={() => onPick(conflict.id)}>
            <span>
              <b className="mlv-own mlv-cut" title={name}>
                {name}
              </b>
              <span className="mlv-small">{t(`conflicts.kind.${conflict.kind}`)}</span>
            </span>
          </LineButton>
        );
      })}
    </nav>
  );
}
