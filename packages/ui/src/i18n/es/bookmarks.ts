/**
 * Texts for bookmarks in the toolbar, the context menu, the card of one bookmark and the panel
 * that lists them; nesting becomes part of the key, as in "bookmarks.panel.empty".
 */
export const bookmarks = {
  toolbar: "Señalador",
  toolbarHint: "Colocar señalador en el cursor (Ctrl+Alt+B)",
  menu: {
    place: "Colocar señalador",
  },
  card: {
    label: "Señalador",
    name: "Nombre del señalador",
    placeholder: "Nombre del señalador",
    delete: "Quitar señalador",
    close: "Cerrar",
  },
  panel: {
    title: "Señaladores",
    scope: "Qué señaladores ver",
    project: "En todo el proyecto",
    scene: "En esta escena",
    empty: "Aún no hay señaladores. Haz clic derecho en el texto y elige «Colocar señalador».",
    unnamed: "(sin nombre)",
    orphan: "sin ancla",
  },
};
