/**
 * Texts for entering and leaving the mode that shows only the text.
 */
export const immersive = {
  enter: "Modo inmersivo",
  exit: "Salir del modo inmersivo",
  hint: "Deja solo el texto, sin cabecera ni paneles. Esc para salir (Ctrl+Alt+P)",
};
