import { show } from "@marlevo/kit/testing";
import { createLayoutBundle, type ManuscriptSource } from "@marlevo/layout-engine";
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

function LastWords({ source }: { readonly source: ManuscriptSource }) {
  const { flow } = useFlowLoop({ bundle, source, fonts: 0, isWriting: true, onFlowed: () => {} });
  return flow.slots.at(-1)?.at(-1)?.block.text;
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
