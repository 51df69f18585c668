import type { MenuEntry, RightClick } from "../shell";
import type { SpellChecker } from "../spelling/spellChecker";
import type { EditCommand } from "../window/editText";
import type { PageLink } from "../window/pageLink";

export interface MenuPorts {
  readonly spelling: Pick<SpellChecker, "corrections">;
  rightClick(click: RightClick): void;
  edit(command: EditCommand): Promise<void>;
}

/** Hears right clicks and shows menus; the page draws them. Gives back what shows one at the last click. */
export function connectMenu(
  link: Pick<PageLink, "answer" | "tell">,
  { spelling, rightClick, edit }: MenuPorts,
): (entries: readonly MenuEntry[]) => void {
  let clicks = 0;
  let menu = { id: 0, entries: [] as readonly MenuEntry[] };

  link.answer("shell:right-click", async ({ word, ...place }) => {
    const click = ++clicks;
    const corrections = word ? await spelling.corrections(word).catch(giveNone) : null;
    if (click !== clicks) return; // The author clicked elsewhere meanwhile.
    rightClick({
      ...place,
      misspelledWord: corrections ? word : "",
      dictionarySuggestions: corrections ?? [],
      replaceMisspelling: (correction) => link.tell("shell:correct", { word, correction }),
    });
  });

  link.answer("shell:menu-choice", async (id, row) => {
    const entry = id === menu.id ? menu.entries[row] : undefined;
    if (entry?.kind === "action") entry.run();
    else if (entry?.kind === "edit") await edit(entry.command);
  });

  return (entries) => {
    menu = { id: menu.id + 1, entries };
    link.tell("shell:menu", {
      menu: menu.id,
      rows: entries.map((entry) =>
        entry.kind === "separator" ? null : { label: entry.label, enabled: entry.enabled },
      ),
    });
  };
}

/** Without its dictionary the menu still cuts and pastes. */
function giveNone(error: unknown): null {
  console.error(error);
  return null;
}
