import { composeSheet, type ParsedSheet, type SceneNode, wordsOfContent } from "@marlevo/core";
import type { TextReader } from "../../../state/projectController";

interface WrittenText {
  readonly read: TextReader;
  readonly words: number;
}

/** The place of the text before the first field; the fields follow it in the order of the ficha. */
export const PREAMBLE = 0;

/**
 * A ficha whose fields are written in boxes of their own stays one text. The result takes what a box now holds and gives
 * the whole ficha as it is from then on.
 */
export function createSheetText({ preamble, sections }: ParsedSheet) {
  const titleWords = wordsOf(sections.map(({ titleNode }) => titleNode));
  let boxes: readonly WrittenText[] = [preamble, ...sections.map(({ blocks }) => blocks)].map((blocks) => ({
    read: () => ({ type: "doc", content: blocks }),
    words: wordsOf(blocks),
  }));

  return (place: number, box: WrittenText): WrittenText => {
    boxes = boxes.with(place, box);
    const [before, ...fields] = boxes;
    return {
      read: () =>
        composeSheet({
          preamble: before?.read().content ?? [],
          sections: sections.map((section, i) => ({ ...section, blocks: fields[i]?.read().content ?? [] })),
        }),
      words: boxes.reduce((sum, { words }) => sum + words, titleWords),
    };
  };
}

function wordsOf(blocks: readonly SceneNode[]): number {
  return wordsOfContent({ type: "doc", content: blocks });
}
