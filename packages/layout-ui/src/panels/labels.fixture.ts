/*
 * Answers label lookups in tests through a proxy: listed functions come back as they are, other
 * keys as strings.
 */
import type { StyleLabels } from "./styleLabels";

/** Every text is its own name. */
export const styleLabels = new Proxy(
  {
    confirmDelete: (name: string) => `confirmDelete ${name}`,
    usedIn: (where: string) => `usedIn ${where}`,
    inUseWhere: (frames: number) => `inUseWhere ${frames}`,
  },
  { get: (texts, name: string) => Reflect.get(texts, name) ?? name },
) as StyleLabels;
