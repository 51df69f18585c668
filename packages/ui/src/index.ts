export type * from "./host/projectHost";
