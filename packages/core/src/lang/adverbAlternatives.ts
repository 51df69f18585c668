/** What may stand in place of an adverb in -mente: after «muy» only a single word, for nobody walks «muy con lentitud». */
export function adverbAlternatives(adverb: string, before: string): readonly string[] {
  const alternatives = ADVERBS.get(adverb.toLowerCase()) ?? [];
  return COMPARED.test(before) ? alternatives.filter((text) => !text.includes(" ")) : alternatives;
}

const COMPARED = /(?<!\p{L})(?:muy|tan|más|menos|bastante|demasiado) $/iu;

const ADVERBS: ReadonlyMap<string, readonly string[]> = new Map(
  Object.entries({
    lentamente: ["despacio", "con lentitud"],
    rápidamente: ["deprisa", "con rapidez"],
    silenciosamente: ["sin ruido", "en silencio"],
    suavemente: ["con suavidad", "con delicadeza"],
    cuidadosamente: ["con cuidado", "con esmero"],
    tranquilamente: ["con calma", "sin prisa"],
    finalmente: ["al fin", "por fin"],
    probablemente: ["seguramente", "quizá"],
    evidentemente: ["claramente", "sin duda"],
    realmente: ["de verdad", "en verdad"],
    simplemente: ["solo", "sin más"],
    completamente: ["del todo", "por completo"],
    totalmente: ["del todo", "por completo"],
    absolutamente: ["del todo", "por completo"],
    nerviosamente: ["con nerviosismo", "inquieto"],
    tristemente: ["con tristeza", "apenado"],
    felizmente: ["con alegría", "contento"],
    furiosamente: ["con furia", "con rabia"],
    violentamente: ["con violencia", "con brusquedad"],
    repentinamente: ["de pronto", "de golpe"],
    súbitamente: ["de pronto", "de golpe"],
    inmediatamente: ["enseguida", "al instante"],
    fácilmente: ["con facilidad", "sin esfuerzo"],
    difícilmente: ["con dificultad", "a duras penas"],
    claramente: ["con claridad", "sin duda"],
    directamente: ["derecho", "sin rodeos"],
    exactamente: ["justo", "con precisión"],
    ligeramente: ["un poco", "apenas"],
    profundamente: ["hondo", "a fondo"],
    constantemente: ["sin cesar", "siempre"],
    cautelosamente: ["con cautela", "con cuidado"],
    amablemente: ["con amabilidad", "con cortesía"],
    fríamente: ["con frialdad", "sin emoción"],
    secamente: ["con sequedad", "en seco"],
    torpemente: ["con torpeza", "a tropezones"],
    dulcemente: ["con dulzura", "con ternura"],
    bruscamente: ["con brusquedad", "de golpe"],
    orgullosamente: ["con orgullo", "altivo"],
    desesperadamente: ["con desesperación", "a la desesperada"],
  }),
);
