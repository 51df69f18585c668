/**
 * Texts for grouping books into series and ordering them; many name the book or series, so that
 * equal buttons can be told apart.
 */
export const series = {
  of: "Serie de {{title}}",
  none: "Sin serie",
  new: "Nueva serie…",
  nameOf: "Nombre de la serie para {{title}}",
  namePlaceholder: "Nombre de la serie",
  create: "Crear",
  up: "Subir {{title}} en la serie",
  down: "Bajar {{title}} en la serie",
  section: "Serie {{name}}",
  rename: "Renombrar",
  renameNamed: "Renombrar la serie {{name}}",
  renameLabel: "Nuevo nombre de la serie {{name}}",
};
