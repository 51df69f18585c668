/**
 * Texts for working marks that stay out of the book; the colour names are in lower case to fit
 * inside a sentence, as in "Resaltar en amarillo".
 */
export const workMarks = {
  title: "Marcar",
  hint: "Resaltador y subrayado de trabajo (no salen en el libro). Atajo del resaltador: Ctrl+Alt+H",
  highlight: "Resaltador",
  underline: "Subrayado de trabajo",
  highlightColor: "Resaltar en {{color}}",
  underlineColor: "Subrayar en {{color}}",
  colors: {
    yellow: "amarillo",
    green: "verde",
    blue: "azul",
    pink: "rosa",
  },
  clear: "Quitar marcas",
  note: "Son marcas para ti: no salen en el libro ni cambian el texto.",
  needSelection: "Selecciona un tramo de texto para marcarlo.",
};
