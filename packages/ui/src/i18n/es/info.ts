/**
 * Texts for a scene's synopsis, status and tags; removeTag names the tag that its button removes.
 */
export const info = {
  title: "Ficha",
  synopsis: "Sinopsis",
  synopsisHint: "Qué pasa en esta escena, en pocas líneas",
  status: "Estado",
  statusHint: "Idea, Borrador, En revisión, Final…",
  tags: "Etiquetas",
  tagsHint: "Escribe una y pulsa Enter",
  removeTag: "Quitar la etiqueta {{tag}}",
};
