/**
 * Texts for search results; count and matches have a form for 1 and one for other numbers, while
 * best tells how many of the found scenes are listed.
 */
export const search = {
  label: "Resultados de la búsqueda",
  loading: "Buscando…",
  none: "Sin resultados para «{{query}}».",
  count_one: "1 escena",
  count_other: "{{count}} escenas",
  best: "{{count}} escenas; estas son las {{listed}} mejores",
  matches_one: "1 coincidencia",
  matches_other: "{{count}} coincidencias",
  failed: "No se pudo buscar. Prueba «Reconstruir índice».",
  rebuild: "Reconstruir índice",
  rebuildHint: "Vuelve a leer todos los archivos del proyecto. Es seguro: no cambia tu texto.",
};
