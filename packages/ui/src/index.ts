export * from "./App";
export type * from "./host/projectHost";
export { loadFonts } from "./styles/fonts";
