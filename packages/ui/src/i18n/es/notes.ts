/**
 * Texts for notes in the context menu, on the card of one note and in the panel, whose scope
 * (scene, chapter, project) and state (open, resolved, all) are chosen apart from each other.
 */
export const notes = {
  menu: {
    add: "Agregar nota aquí",
  },
  card: {
    label: "Nota",
    text: "Texto de la nota",
    placeholder: "Escribe tu nota…",
    resolve: "Resolver",
    reopen: "Reabrir",
    delete: "Borrar nota",
    close: "Cerrar",
  },
  panel: {
    title: "Notas",
    scope: "Qué notas ver",
    scene: "En esta escena",
    chapter: "En este capítulo",
    project: "En todo el proyecto",
    filter: "Estado de las notas",
    open: "Abiertas",
    resolved: "Resueltas",
    all: "Todas",
    empty: "No hay notas aquí. Haz clic derecho en el texto y elige «Agregar nota aquí».",
    blank: "(sin texto)",
    orphan: "sin ancla",
    resolvedBadge: "resuelta",
  },
};
