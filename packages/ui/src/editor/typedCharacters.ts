import { writesCharacter } from "@marlevo/core";
import { Extension } from "@tiptap/core";
import { Plugin } from "@tiptap/pm/state";

/** Where AltGr counts as Ctrl with Alt, typing "|", "@" or "#" would otherwise turn the paragraph into a title. */
export const TypedCharacters = Extension.create({
  name: "typedCharacters",
  addProseMirrorPlugins: () => [
    new Plugin({ props: { handleDOMEvents: { keydown: (_view, press) => writesCharacter(press) } } }),
  ],
});
