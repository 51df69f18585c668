/**
 * Texts for the header: location, compiling, and the way back to the projects.
 */
export const header = {
  breadcrumb: "Ubicación",
  compile: "Compilar",
  compileHint: "Compilar el libro: Word, EPUB para Kindle y PDF para imprenta",
  projects: "Proyectos",
  closeProject: "Cerrar el proyecto y volver al inicio",
  noScene: "Sin escena",
};
