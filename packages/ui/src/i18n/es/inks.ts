/** What the inks of maps and plans are called. No two of one palette have the same name. */
export const inks: Readonly<Record<string, string>> = {
  // land, rooms and furniture
  "#e6dfc3": "arena clara",
  "#d3e0b8": "verde pálido",
  "#bcd1a0": "verde prado",
  "#ead6ae": "trigo",
  "#d6c2a0": "tostado",
  "#e8e9e4": "gris claro",
  "#c0533f": "rojo teja",
  "#7a5ca8": "violeta",
  "#3f7f86": "verde azulado",
  "#4c6a8f": "azul acero",
  "#c79a2e": "ocre",
  "#7d8f3c": "verde oliva",
  // grounds
  "#d9d2bd": "piedra clara",
  "#cfd8b6": "verde hierba",
  "#bfc7c9": "gris azulado",
  "#c9b99a": "tierra",
  "#8f9a7a": "musgo",
  // seas
  "#a9cbdd": "celeste",
  "#9fb8d6": "azul lavanda",
  "#bcd9d4": "verde agua",
  "#c9d6e0": "gris niebla",
  "#8fb3c9": "azul medio",
  "#d9e6ea": "azul hielo",
  // signs and lettering
  "#4a3f2c": "sepia",
  "#7a3b3b": "granate",
  "#2f5d3a": "verde bosque",
  "#2f4f7a": "azul marino",
  "#6b4a8a": "morado",
  "#a0652a": "cobre",
  "#1f1f1f": "negro",
  "#f6f1e1": "marfil",
};
