/**
 * Texts for the scene's details and counts; perPage has two forms, so t picks perPage_one for a
 * count of 1 and perPage_other for the rest.
 */
export const inspector = {
  label: "Escena",
  scene: "Escena",
  count: "Recuento",
  countScene: "Esta escena",
  countFolder: "Carpeta «{{title}}»",
  counting: "(contando…)",
  incomplete: "(incompleto)",
  perPage_one: "Páginas aproximadas con {{count}} palabra por página.",
  perPage_other: "Páginas aproximadas con {{count}} palabras por página. Se cambia en «Formato».",
  modified: "Última modificación",
  noScene: "Selecciona una escena para ver sus datos.",
  soon: "Próximamente",
};
