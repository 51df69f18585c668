/**
 * Texts for the formatting toolbar. Paragraph styles have their own group, with keys such as
 * "toolbar.styles.epigraph". The hints tell what the author must know beforehand: splitting needs
 * at least two Titles, and clearing the styles keeps bold, italic and underline.
 */
export const toolbar = {
  label: "Formato",
  style: "Estilo del párrafo",
  bold: "Negrita",
  italic: "Cursiva",
  underline: "Subrayado",
  dialogueDash: "Insertar raya de diálogo",
  sceneBreak: "Separador de escena",
  styles: {
    paragraph: "Párrafo",
    chapterTitle: "Título",
    subtitle: "Subtítulo",
    epigraph: "Epígrafe",
  },
  suggestTitles: "Buscar títulos",
  suggestTitlesHint: "Busca líneas que parecen títulos (Capítulo 3, Prólogo…) para marcarlas.",
  split: "Dividir en capítulos",
  splitHint: "Cada Título abre un capítulo nuevo. Hacen falta al menos dos Títulos.",
  clearStyles: "Quitar estilos",
  clearStylesHint:
    "Título, Subtítulo y Epígrafe vuelven a Párrafo (en la selección, o en toda la escena si no hay selección). Se conserva el texto y la negrita, cursiva y subrayado.",
  format: "Formato",
  formatLabel: "Formato del texto",
};
