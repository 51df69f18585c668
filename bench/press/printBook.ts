import "../../packages/kit/src/styles/styles.css";
import { findRoot, type PdfExportResult, type PrintOptions } from "@marlevo/core";
import { flowPlan, pageCountFor, prepareBlocks, reconcilePages } from "@marlevo/layout-engine";
import { type BookOnPages, bookPdfJob, loadFontsOf, measureFlow, pdfRange } from "@marlevo/layout-ui";
import { createProjectController } from "../../packages/ui/src/state/createProjectController";
import { createDesktopHost } from "../../src/renderer/desktopHost";
import type { BridgeApi } from "../../src/shared/bridgeApi";

declare const marlevo: BridgeApi;

/** What the measurement calls in the page. */
export interface PressPage {
  /** Reads the whole manuscript and lays it out. */
  layOut(path: string): Promise<void>;
  print(options: PrintOptions | null): Promise<PdfExportResult | null>;
}

const host = createDesktopHost(marlevo);
const controller = createProjectController(host);
const { getState } = controller.store;
let book: BookOnPages;

const press: PressPage = {
  async layOut(path) {
    await controller.openRecent(path);
    const manuscript = findRoot(getState().manifest?.binder ?? [], "manuscript");
    const layout = await controller.layouts.bring(manuscript.id);
    const source = layout && (await controller.layouts.loadSource(layout));
    if (!source) throw new Error(JSON.stringify(getState().notice));
    const { styles } = layout.bundle;
    await loadFontsOf(styles);
    const blocks = prepareBlocks(source, styles);
    const flow = measureFlow(blocks, flowPlan(layout.bundle));
    await controller.layouts.update(
      layout.id,
      (bundle) => reconcilePages(bundle, pageCountFor(bundle, flow.slots.length)),
      { history: false },
    );
    const bundle = getState().layouts.find(({ id }) => id === layout.id)?.bundle ?? layout.bundle;
    book = { bundle, flow: measureFlow(blocks, flowPlan(bundle), flow), title: "Don Quijote", fonts: [] };
  },
  async print(options) {
    const range = pdfRange("book", { count: book.bundle.pages.length, active: 0, titlePages: [] });
    const result = await controller.security.exportPdf(await bookPdfJob(book, range, options, host.sendPdfPages));
    if (!result || "failure" in result) throw new Error(result?.failure);
    return result;
  },
};
Object.assign(window, { press });
