/**
 * Names of the work modes, from writing to laying out the book.
 */
export const modes = {
  label: "Modos de trabajo",
  write: "Escribir",
  corkboard: "Corcho",
  lore: "Lore",
  creative: "Creatividad",
  maps: "Mapas",
  layout: "Maquetar",
};
