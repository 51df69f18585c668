/** The styles that every book begins with keep these ids, whatever the author calls them. */
export const STYLE_IDS = {
  body: "estilo-cuerpo",
  dialogue: "estilo-dialogo",
  chapterTitle: "estilo-titulo",
  subtitle: "estilo-subtitulo",
  epigraph: "estilo-epigrafe",
  sceneBreak: "estilo-separador",
  footnote: "estilo-nota",
  pageNumber: "estilo-numero",
  header: "estilo-encabezado",
  /** A paragraph that fills a page of its own. Only made when it is first needed. */
  ownPage: "estilo-pagina-propia",
} as const;
