import { BoardsSection } from "../lore/boards/BoardsSection";

/** The drawn maps of the lore, with the whole window for them. */
export function MapsScreen() {
  return <BoardsSection kind="sketch" />;
}
