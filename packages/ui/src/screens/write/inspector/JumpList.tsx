import { Links } from "@marlevo/kit";
import type { ReactNode } from "react";
import { LongList, type LongListProps } from "../../../components/list/LongList";
import "./JumpList.css";

type JumpListProps<Item> = Pick<LongListProps<Item>, "items" | "children">;

/** With a line of facts. */
const JUMP_HEIGHT_PX = 48;

/** Places in the text that one press leads to. */
export function JumpList<Item extends { readonly id: string }>(props: JumpListProps<Item>) {
  return <LongList {...props} className="mlv-jumps" rowHeightPx={JUMP_HEIGHT_PX} />;
}

export interface JumpProps {
  /** The author's own words for the place. */
  readonly children: ReactNode;
  /** What else there is to know about it; whatever is empty is left out. */
  readonly facts: readonly (string | false | undefined)[];
  /** Left out when the text no longer has the place. */
  readonly onJump: (() => void) | undefined;
  /** Buttons of the kind "link". */
  readonly actions?: ReactNode;
}

export function Jump({ children, facts, onJump, actions }: JumpProps) {
  const shown = facts.filter(Boolean);
  return (
    <>
      <button type="button" className="mlv-jump" disabled={!onJump} onClick={onJump}>
        {children}
        {shown.length > 0 && (
          <span className="mlv-small mlv-jump__facts">
            {shown.map((fact, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a scene may be called like one of the other facts
              <span key={place} className="mlv-cut">
                {fact}
              </span>
            ))}
          </span>
        )}
      </button>
      {actions && <Links>{actions}</Links>}
    </>
  );
}
