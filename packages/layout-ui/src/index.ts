// flow
export * from "./flow/measureFlow";
// fonts
export * from "./fonts/bundledFonts";
export * from "./fonts/familiesOf";
export * from "./fonts/loadFontsOf";
export * from "./fonts/useProjectFonts";
// pages
export * from "./pages/PageSheet";
