// Everything another package may use, by subject. The records themselves are those of `@marlevo/core`.

// format
export * from "./format/createLayoutBundle";
export * from "./format/currentMargins";
export * from "./format/pagePresets";
// masters
export { isStoryFrame, STORY_ID } from "./masters/managedFrames";
// pages
export { isRightPage, type PageBox, type PageGeometry, type PageSide, pageGeometry } from "./pages/pageGeometry";
export * from "./pages/spreads";
// source
export * from "./source/manuscriptSource";
// styles
export * from "./styles/resolveStyle";
export * from "./styles/styleIds";
// text
export * from "./text/textOffset";
