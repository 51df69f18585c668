import type { LayoutBundle } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { applyFormatToBook, createLayoutBundle, type ManuscriptSource } from "@marlevo/layout-engine";
import { flushSync } from "react-dom";
import { expect, onTestFinished, test } from "vitest";
import { useFlowLoop } from "./useFlowLoop";

const bundle = createLayoutBundle({ id: "libro" });

const chapters = Array.from({ length: 399 }, (_, index) => ({
  id: `a#${index}`,
  type: "paragraph" as const,
  text: [{ text: "Los molinos giraban despacio y nadie los miraba. ".repeat(20) }],
}));

const novelWith = (lastWords: string): ManuscriptSource => ({
  schemaVersion: 1,
  storyId: "s",
  blocks: [...chapters, { id: "a#399", type: "paragraph", text: [{ text: lastWords }] }],
});

interface LastWordsProps {
  readonly source: ManuscriptSource;
  readonly book?: LayoutBundle;
}

function LastWords({ source, book = bundle }: LastWordsProps) {
  const { flow, isFlowing } = useFlowLoop({ bundle: book, source, fonts: 0, isWriting: true, onFlowed: () => {} });
  return `${flow.slots.at(-1)?.at(-1)?.block.text}${isFlowing ? "…" : ""}`;
}

test("what is typed at the end of a long book shows there, though its pages were still on their way", async () => {
  let typed = "Fin";
  const root = show(<LastWords source={novelWith(typed)} />);
  const typing = setInterval(() => {
    typed += ".";
    root.render(<LastWords source={novelWith(typed)} />);
  }, 200);
  onTestFinished(() => clearInterval(typing));
  await expect.poll(() => document.body.textContent).toContain("Fin..");
});

test("what is typed on a far page shows there at once, while a new format makes its way to it", async () => {
  const shown = () => document.body.textContent.trim();
  const root = show(<LastWords source={novelWith("Fin")} />);
  await expect.poll(shown).toBe("Fin");
  const narrow = applyFormatToBook(bundle, { margins: { outside: 30 } });
  for (const typed of ["Fin", "Fin,", "Fin, y"]) {
    flushSync(() => root.render(<LastWords source={novelWith(typed)} book={narrow} />));
    expect(shown()).toBe(`${typed}…`);
  }
  await expect.poll(shown).toBe("Fin, y");
});
