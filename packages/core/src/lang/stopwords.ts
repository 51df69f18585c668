/** Words nobody notices when they come back, folded. */
export const STOPWORDS: ReadonlySet<string> = new Set(
  `ante bajo con contra desde durante entre hacia hasta mediante para segun sobre tras
  los las unos unas del pero mas sino aunque porque como cuando donde mientras muy tan tanto tanta tantos tantas
  ese esa esos esas este esta estos estas eso esto aquel aquella aquellos aquellas
  nos les ella nosotros vosotros ellos ellas usted ustedes
  ser estar haber habia era eran fue fueron sido estaba estaban tiene tenia
  otro otra otros otras todo toda todos todas cada algo nada alguien nadie
  aqui alli alla ahi asi entonces luego despues antes ademas tambien`.split(/\s+/),
);
