import type { LayoutBundle } from "@marlevo/core";
import {
  addFrame,
  createLayoutBundle,
  type Flow,
  flowPlan,
  type ManuscriptBlock,
  type ManuscriptSource,
  prepareBlocks,
  reconcilePages,
  STYLE_IDS,
  saveParagraphStyle,
} from "@marlevo/layout-engine";
import { loadFontsOf, measureFlow } from "@marlevo/layout-ui";

/** What the measurement calls in the page. All times are in milliseconds. */
export interface BookOnPages {
  plant(blocks: readonly ManuscriptBlock[]): Promise<void>;
  layOut(): number;
  /** Chapters begin on right-hand pages from now on, and text runs around a picture near the end. */
  addHurdles(): void;
  /** One more letter in the middle of a paragraph. */
  type(block: number): number;
}

let bundle: LayoutBundle = createLayoutBundle({ id: "libro" });
let source: ManuscriptSource = { schemaVersion: 1, storyId: "libro", blocks: [] };
let flow: Flow;

const book: BookOnPages = {
  async plant(blocks) {
    await loadFontsOf(bundle.styles);
    source = { ...source, blocks };
  },
  layOut() {
    // Copies of the styles, or what was prepared before would be found again.
    bundle = { ...bundle, styles: { ...bundle.styles } };
    return timed(() => flowAgain());
  },
  addHurdles() {
    const title = bundle.styles.paragraphStyles.find(({ id }) => id === STYLE_IDS.chapterTitle);
    if (title) bundle = saveParagraphStyle(bundle, { ...title, startOnRight: true });
    const picture = { kind: "image", x: 70, y: 80, width: 50, height: 60, wrap: "around" } as const;
    bundle = reconcilePages(bundle, flow.slots.length);
    bundle = addFrame(bundle, { kind: "page", index: bundle.pages.length - 40 }, picture).bundle;
    flowAgain();
  },
  type(index) {
    const block = source.blocks[index] as ManuscriptBlock;
    const text = block.text?.[0]?.text ?? "";
    const middle = Math.floor(text.length / 2);
    const changed = { ...block, text: [{ text: `${text.slice(0, middle)}a${text.slice(middle)}` }] };
    source = { ...source, blocks: source.blocks.with(index, changed) };
    return timed(() => flowAgain(flow));
  },
};
Object.assign(window, { book });

function flowAgain(earlier?: Flow): void {
  flow = measureFlow(prepareBlocks(source, bundle.styles), flowPlan(bundle), earlier);
}

function timed(run: () => void): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}
