/**
 * Texts for the quick map switcher, with separate messages for a search that matches no map and
 * for a project that has none.
 */
export const maps = {
  modeHint: "Mapas · Ctrl+Alt+M abre el selector rápido; Ctrl+Alt+E vuelve al manuscrito",
  switcherTitle: "Mapas",
  search: "Buscar un mapa",
  recent: "En los que trabajo",
  all: "Todos los mapas",
  none: "Ningún mapa coincide.",
  empty: "Aún no hay mapas.",
  newMap: "+ Nuevo mapa…",
  close: "Cerrar",
  hint: "Enter abre el primero. Ctrl+Alt+E vuelve a donde estabas escribiendo.",
  recentTitle: "Recientes",
};
