/** Parts of patterns: the small words and verb forms that tell what stands next to them. */

export const DEGREE = anyOf("muy más menos tan bastante demasiado algo qué");

export const DETERMINER = anyOf(
  `el la los las una? unos unas est[ea] estos estas es[ea] esos esas aquel aquella aquellos aquellas mis? tus? sus?
  [nv]uestr[oa]s? algún algun[oa]s? ningún ninguna cada cualquier otr[oa]s? ambos ambas vari[oa]s much[oa]s? poc[oa]s?
  tod[oa]s? dos tres cuatro cinco seis siete ocho nueve diez once doce quince veinte treinta cuarenta cincuenta cien`,
);

export const PREPOSITION = anyOf("a ante bajo con contra de desde en entre hacia hasta para por según sin sobre tras");

/** What a participle follows: «había salido». */
export const HAVE = anyOf("he has ha hemos habéis han haber hab(?:ía|r[íáé]|iendo)\\p{L}* hub\\p{L}+ hay[aá]\\p{L}*");

/** What an adjective follows that describes the subject: «estaba cansada». */
export const BE = anyOf("est[aáoué]\\p{L}* era\\p{L}* éramos parec\\p{L}* es soy somos son ser sean? fue fueron");

export const INFINITIVE =
  "(?!(?:ayer|cualquier|mujer|lugar|primer)(?!\\p{L}))\\p{L}+[aeiáéí]r(?:[mts]e|n?os|l[aeo]s?)*";

export const GERUND = "\\p{L}+[aeáé]ndo(?:[mts]e|n?os|l[aeo]s?)*";

export function anyOf(words: string): string {
  return `(?:${words.split(/\s+/).join("|")})`;
}
