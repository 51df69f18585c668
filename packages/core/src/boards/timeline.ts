import { newId } from "../record/id";
import { keepIfSame } from "../record/isSame";
import { append, changeById, removeById, withField } from "../record/itemList";
import { readItems } from "../record/readItems";
import { storedReader } from "../record/storedReader";
import { clean, given, isFiniteNumber, type Loose, link } from "../record/storedValues";
import type { Board } from "./board";

export interface TimelineData {
  /** In the author's order, which may differ from that of the years. */
  readonly events: readonly TimelineEvent[];
}

export interface TimelineEvent {
  readonly id: string;
  readonly title: string;
  /** In the words of the world's own calendar. */
  readonly date: string;
  readonly note: string;
  /** Only for `sortByYear`. */
  readonly year?: number;
  /** The ficha of the event, and the scene that tells it. */
  readonly nodeId?: string;
  readonly sceneId?: string;
}

/** A year or link set to null is removed. */
export type EventPatch = Partial<Pick<TimelineEvent, "title" | "date" | "note">> & {
  readonly year?: number | null;
  readonly nodeId?: string | null;
  readonly sceneId?: string | null;
};

export const normalizeTimelineData = storedReader(
  (stored): TimelineData => ({ events: readItems(stored.events, MAX_EVENTS, new Set(), cleanEvent) }),
);

export function boardTimeline(board: Board): TimelineData {
  return normalizeTimelineData(board.data);
}

export function applyEvent(base: TimelineEvent, patch: EventPatch): TimelineEvent {
  return cleanEvent({ ...base, ...given(patch) }, base.id);
}

/** A full timeline comes back as it is. */
export function addEvent(data: TimelineData, input: EventPatch, id = newId()): TimelineData {
  return withField(data, "events", append(data.events, cleanEvent(input, id), MAX_EVENTS));
}

export function updateEvent(data: TimelineData, id: string, patch: EventPatch): TimelineData {
  return withField(
    data,
    "events",
    changeById(data.events, id, (event) => applyEvent(event, patch)),
  );
}

export function removeEvent(data: TimelineData, id: string): TimelineData {
  return withField(data, "events", removeById(data.events, id));
}

/** One place towards the beginning (-1) or the end (1). */
export function moveEvent(data: TimelineData, id: string, direction: -1 | 1): TimelineData {
  const place = data.events.findIndex((event) => event.id === id);
  const event = data.events[place];
  const neighbour = data.events[place + direction];
  if (!event || !neighbour) return data;
  return { events: data.events.with(place, neighbour).with(place + direction, event) };
}

/** Events without a year go to the end. */
export function sortByYear(data: TimelineData): TimelineData {
  const dated = data.events.filter((event) => event.year !== undefined);
  const undated = data.events.filter((event) => event.year === undefined);
  const events = [...dated.sort((a, b) => (a.year ?? 0) - (b.year ?? 0)), ...undated];
  return keepIfSame(data, { events });
}

const MAX_EVENTS = 1000;
const MAX_NOTE = 2000;

function cleanEvent(event: Loose<TimelineEvent>, id: string): TimelineEvent {
  const nodeId = link(event.nodeId);
  const sceneId = link(event.sceneId);
  return {
    id,
    title: clean(event.title),
    date: clean(event.date),
    note: clean(event.note, MAX_NOTE),
    ...(isFiniteNumber(event.year) && { year: Math.trunc(event.year) }),
    ...(nodeId && { nodeId }),
    ...(sceneId && { sceneId }),
  };
}
