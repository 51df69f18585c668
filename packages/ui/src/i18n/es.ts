import { app } from "./es/app";

/** Every text of the interface. One file per group, named after the screen or feature that shows it. */
export const es = { app };
