/**
 * The app's name and the texts of a screen that failed, which t reads as "app.showAgain".
 */
export const app = {
  name: "Tindra Dideviv",
  screenFailed:
    "Esta pantalla no se puede mostrar: algo de este proyecto no se entiende. Lo que escribiste sigue guardado.",
  showAgain: "Volver a mostrarla",
  leaveProject: "Ir a mis proyectos",
  more: "Más",
  moreWarn: "Más ⚠",
};
