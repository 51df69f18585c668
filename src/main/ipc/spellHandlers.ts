import type { ProjectSpellWords } from "../spellWords";
import type { FamilyHandlers } from "./handlers";

export function spellHandlers(words: ProjectSpellWords): FamilyHandlers<"spell"> {
  return {
    "spell:words": ([list]) => {
      words.set(list);
      return null;
    },
  };
}
