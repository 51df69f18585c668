export { loadFonts } from "@marlevo/kit";
export * from "./App";
export type * from "./host/projectHost";
