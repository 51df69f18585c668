// caret
export * from "./caret/StoryMarks";
export type { StorySelection } from "./caret/storyBoxes";
export * from "./caret/storyHitAt";
// fields
export * from "./fields/useMeasure";
// flow
export * from "./flow/measureFlow";
// fonts
export * from "./fonts/bundledFonts";
export * from "./fonts/familiesOf";
export * from "./fonts/loadFontsOf";
export * from "./fonts/useProjectFonts";
// images
export type { LayoutImages } from "./images/layoutImages";
// pages
export * from "./pages/PageAids";
export * from "./pages/PageSheet";
export * from "./pages/PageView";
export * from "./pages/pxPerMm";
// panels
export * from "./panels/FontPicker";
export * from "./panels/fontChoices";
export * from "./panels/PagesPanel";
export * from "./panels/StyleDialog";
export * from "./panels/StylesPanel";
export type { StyleLabels } from "./panels/styleLabels";
// print
export * from "./print/bookPdfJob";
export * from "./print/collectPrintCss";
export * from "./print/PdfDialog";
export * from "./print/pdfRange";
export * from "./print/projectFontCss";
// workspace
export { LayoutWorkspace } from "./workspace/LayoutWorkspace";
export type { LayoutLabels } from "./workspace/labels";
// writing
export * from "./writing/storyEditor";
export type { FilledPage, PageBoundary } from "./writing/useEmptyPages";
