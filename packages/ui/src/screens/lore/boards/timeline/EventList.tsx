import type { TimelineEvent } from "@marlevo/core";
import { EmptyText, Tag, Tags } from "@marlevo/kit";
import { useEffect, useRef } from "react";
import { t } from "../../../../i18n/t";
import type { FindLinked } from "../editor/useBoard";
import { useNeighbour } from "../editor/useNeighbour";
import "./EventList.css";

interface EventListProps {
  readonly events: readonly TimelineEvent[];
  readonly linked: FindLinked;
  readonly chosenId: string | null;
  readonly onChoose: (id: string) => void;
}

/** The events along the line of time, each under its date. */
export function EventList({ events, linked, chosenId, onChoose }: EventListProps) {
  const list = useRef<HTMLOListElement>(null);
  const place = events.findIndex(({ id }) => id === chosenId);
  useNeighbour(list, place, events.length);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new event, and one that is moved, stays in sight
  useEffect(() => {
    list.current?.querySelector("[aria-current]")?.scrollIntoView({ block: "nearest" });
  }, [chosenId, place]);

  return (
    <div className="mlv-years">
      {events.length === 0 && <EmptyText>{t("boards.timeline.empty")}</EmptyText>}
      <ol ref={list} aria-label={t("boards.timeline.events")}>
        {events.map(({ id, title, date, note, nodeId, sceneId }) => {
          const links = [linked(nodeId), linked(sceneId)].filter((node) => node !== undefined);
          const name = title || t("boards.timeline.untitled");
          return (
            <li key={id}>
              <button
                type="button"
                aria-label={t("boards.timeline.event", { title: name })}
                aria-current={id === chosenId ? "true" : undefined}
                onClick={() => onChoose(id)}
              >
                {date ? (
                  <span className="mlv-years__date">{date}</span>
                ) : (
                  <span className="mlv-years__date mlv-years__date--none">{t("boards.timeline.noDate")}</span>
                )}
                <strong className="mlv-name">{name}</strong>
                {note && <span className="mlv-own">{note}</span>}
                {links.length > 0 && (
                  <Tags>
                    {links.map((node) => (
                      <Tag key={node.id}>{node.title}</Tag>
                    ))}
                  </Tags>
                )}
              </button>
            </li>
          );
        })}
      </ol>
    </div>
  );
}
