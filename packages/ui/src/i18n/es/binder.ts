/**
 * Texts for the tree of scenes and folders: searching, adding, renaming, trashing and restoring,
 * and a hint for an empty manuscript.
 */
export const binder = {
  label: "Estructura de la saga",
  search: "Buscar en toda la saga",
  newScene: "+ Nueva escena",
  newFolder: "+ Nueva carpeta",
  rename: "Renombrar",
  renameLabel: "Nuevo nombre",
  trash: "Mover a la papelera",
  restore: "Restaurar",
  emptyManuscript: "Crea tu primera escena o importa tus archivos para empezar.",
};
