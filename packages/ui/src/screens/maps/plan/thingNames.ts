/*
 * Gives the things of a floor the names under which lists show them. `nameOfThing` names a single
 * thing and also serves the stories; `thingsOf` flattens a whole floor into lines of id and name.
 * The prefix of each id must be one that `parseRef` knows, or a pick in the list would choose
 * nothing.
 */
import type { Floor, FurnitureItem, Opening, Room } from "@marlevo/core";
import { wallLength } from "@marlevo/core";
import { t } from "../../../i18n/t";
import { decimal } from "../desk/decimal";

/** How the things of a floor are called in lists. */
export const nameOfThing = {
  // An empty name counts as none and falls back to the kind.
  room: ({ name }: Room) => name || t("boards.plan.kinds.room"),
  opening: ({ kind }: Opening) => t(`boards.plan.openings.${kind}`),
  item: ({ label, kind }: FurnitureItem) => label || t(`boards.plan.furniture.${kind}`),
};

/** Everything on a floor. The ids are those that `parseRef` reads. */
export function thingsOf(floor: Floor, widthMeters: number): readonly { readonly id: string; readonly name: string }[] {
  const kindOf = (kind: "room" | "wall" | "stairs" | "label") => t(`boards.plan.kinds.${kind}`);
  // Grouped by type, and within a type in the order of the floor. Walls have no name, so their
  // length tells them apart. A room called Alcoba reads "Habitación: Alcoba" here, but just
  // "Alcoba" in the stories.
  return [
    ...floor.images.map(({ id, name }) => ({
      id: `image:${id}`,
      name: `${t("boards.images.image")}: ${name || t("boards.sketch.unnamed")}`,
    })),
    ...floor.items.map((item) => ({ id: `item:${item.id}`, name: nameOfThing.item(item) })),
    ...floor.rooms.map(({ id, name }) => ({
      id: `room:${id}`,
      name: name ? `${kindOf("room")}: ${name}` : kindOf("room"),
    })),
    ...floor.walls.map(({ id, points }) => ({
      id: `wall:${id}`,
      name: `${kindOf("wall")} (${decimal(wallLength(points, widthMeters))} m)`,
    })),
    ...floor.openings.map((opening) => ({ id: `opening:${opening.id}`, name: nameOfThing.opening(opening) })),
    ...floor.stairs.map(({ id }) => ({ id: `stairs:${id}`, name: kindOf("stairs") })),
    ...floor.labels.map(({ id, text }) => ({ id: `label:${id}`, name: `${kindOf("label")}: ${text}` })),
  ];
}
