/**
 * Words that have the shape of an entry's verb form, feminine or plural and are mostly something else.
 * «Dio un paso» must not become «Dio un transcurro», nor «la rata» «la momenta»: better no synonym than that.
 */
export const LOOKALIKES: ReadonlySet<string> = new Set(
  `abaja abajas acerca ayuda ayudas busca cambio canto cercas cerro corta cortas crea crean creas creo cuarta cuartas
  dormido duda dudas entrega entregas fueras gana ganado ganas giro grito hace hacía huma humas intento jugo lanza lanzas
  libra libras llama llamas moda modas nota notas odia odias olvido parado pasado paso pregunta preguntas querido rata
  ratas ría rías saco salvo secreta secretas sentido silencia silencias sitia sitias solas suela suelas sueña sueñas
  sujeto susurro tiro troza trozas uso vivo`.split(/\s+/),
);
