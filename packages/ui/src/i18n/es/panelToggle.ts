/**
 * Name and hint of the button that shows or hides the scene's panel.
 */
export const panelToggle = {
  label: "Panel de la escena",
  hint: "Muestra u oculta la ficha de la escena, las notas y las versiones (Ctrl+Alt+I)",
};
