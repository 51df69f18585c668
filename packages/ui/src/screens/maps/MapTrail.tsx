import type { Board } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { t } from "../../i18n/t";
import "./MapTrail.css";

interface MapTrailProps {
  /** From the outermost map to the open one. */
  readonly trail: readonly Board[];
  readonly onOpen: (id: string) => void;
}

/** The maps around the open one. What does not fit leaves from the front; the field with its name is the last step. */
export function MapTrail({ trail, onOpen }: MapTrailProps) {
  if (trail.length < 2) return null;
  return (
    <nav aria-label={t("boards.sketch.trail")} className="mlv-trail">
      <ol>
        {trail.map(({ id, name }, depth) =>
          depth < trail.length - 1 ? (
            <li key={id} title={name} style={{ order: -depth }}>
              <Button kind="link" className="mlv-cut" onClick={() => onOpen(id)}>
                {name}
              </Button>
            </li>
          ) : (
            <li key={id} aria-current="page" className="mlv-unseen">
              {name}
            </li>
          ),
        )}
      </ol>
    </nav>
  );
}
