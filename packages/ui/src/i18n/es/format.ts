/**
 * Texts for how the manuscript looks while writing; the hint sets this apart from the book's final
 * layout.
 */
export const format = {
  align: "Alineación",
  alignJustify: "Justificado",
  alignLeft: "Izquierda",
  size: "Tamaño",
  lineHeight: "Interlineado",
  wordsPerPage: "Palabras por página",
  hint: "Así se ve el texto mientras escribes. El diseño final del libro se decide en Maquetar.",
};
