import { type GlossaryEntry, resolveEntry } from "@marlevo/core";
import { useEffect } from "react";

/** No scene is written anew when a word leaves the glossary, so its marks stay there. They are drawn like any other text. */
export function usePlainWords(glossary: readonly GlossaryEntry[]): void {
  const gone = glossary
    .filter(({ id }) => !resolveEntry(glossary, id))
    .map(({ id }) => `.mlv-glossary[data-glossary="${id}"]`)
    .join();

  useEffect(() => {
    if (gone === "") return;
    const sheet = new CSSStyleSheet(); // the application allows no other styles made on the way
    sheet.replaceSync(`${gone} { text-decoration: none }`);
    document.adoptedStyleSheets.push(sheet);
    return () => {
      document.adoptedStyleSheets = document.adoptedStyleSheets.filter((other) => other !== sheet);
    };
  }, [gone]);
}
