// Everything another package may use, by subject. The records themselves are those of `@marlevo/core`.

// flow
export { type BlockPart, beginsPage, blockCss, extraSpaceEm } from "./flow/blockCss";
export { chapterPages, chapterTitleIn } from "./flow/chapterPages";
export * from "./flow/chooseLines";
export { LAST_PAGE_LINES } from "./flow/earlierSlots";
export { findBlock, indexOfBlock } from "./flow/findBlock";
export * from "./flow/flow";
export {
  type FlowFrame,
  type FlowPlan,
  flowPlan,
  isSamePlan,
  isSameSize,
  pageOfSlot,
  sizeOfSlot,
} from "./flow/flowPlan";
export { type FillFrames, flowText } from "./flow/flowText";
export { leastLines } from "./flow/leastLines";
export { NUMBER_WITH_UNIT } from "./flow/numberWithUnit";
export { prepareBlocks, prepareInSteps } from "./flow/prepareBlocks";
export * from "./flow/preparedBlock";
export { sameEnds } from "./flow/sameEnds";
export * from "./flow/sliceContent";
export { NO_WIDTH, SOFT_HYPHEN, withoutPartings } from "./flow/softHyphenate";
// format
export * from "./format/applyFormatToBook";
export { bleedRect, pageBleed, upgradeBleed } from "./format/bleed";
export * from "./format/createLayoutBundle";
export * from "./format/currentMargins";
export * from "./format/pagePresets";
// frames
export * from "./frames/effectiveFrames";
export * from "./frames/frameEdits";
export * from "./frames/framesOnPage";
export * from "./frames/hiddenStoryFrame";
export { removeLegacyCopies } from "./frames/legacyCopies";
export * from "./frames/overlappingStoryFrames";
export * from "./frames/pageCountFor";
// images
export * from "./images/crop";
export { fillPage } from "./images/fillPage";
export * from "./images/imageSize";
export { relateToText, splitSpreadImage, spreadPair } from "./images/spreadImage";
// masters
export * from "./masters/applyMasterToPages";
export { isStoryFrame, STORY_ID } from "./masters/managedFrames";
export {
  FOLIO_POSITIONS,
  type FolioPosition,
  type MasterOptions,
  type MasterOptionsPatch,
  masterOptionsOf,
  setMasterOptions,
} from "./masters/masterOptions";
export { masterSideFrames } from "./masters/masterSides";
// pages
export * from "./pages/guides";
export * from "./pages/insertPage";
export { MM_PER_PT, type Rect } from "./pages/measures";
export { type PageBox, type PageGeometry, type PageSide, pageGeometry, type SheetEdges } from "./pages/pageGeometry";
export * from "./pages/reconcilePages";
export * from "./pages/spreads";
// source
export * from "./source/blockId";
export * from "./source/buildManuscriptSource";
export * from "./source/manuscriptSource";
export * from "./source/untitledChapters";
// story
export * from "./story/applyLiveNodes";
export * from "./story/insertOwnPageParagraph";
// styles
export * from "./styles/characterStyleCss";
export * from "./styles/deleteStyle";
export * from "./styles/fontFamilies";
export * from "./styles/livingStyle";
export * from "./styles/newStyle";
export * from "./styles/resolveStyle";
export { saveCharacterStyle, saveParagraphStyle } from "./styles/saveStyle";
export * from "./styles/styleIds";
export * from "./styles/styleUse";
// text
export {
  flowPlaceOf,
  isParting,
  locateCaret,
  resolveCaret,
  type StoryCaret,
  toPlain,
} from "./text/storyCaret";
export * from "./text/textOffset";
