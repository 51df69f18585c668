export const VERB_CLASSES = ["ar", "er", "ir"] as const;

export type VerbClass = (typeof VERB_CLASSES)[number];

/** The regular endings from «yo» to «ellos», in the order in which a written form is recognised. */
export const ENDINGS = {
  imperfect: { ar: "aba abas aba ábamos abais aban", er: "ía ías ía íamos íais ían", ir: "ía ías ía íamos íais ían" },
  preterite: {
    ar: "é aste ó amos asteis aron",
    er: "í iste ió imos isteis ieron",
    ir: "í iste ió imos isteis ieron",
  },
  gerund: { ar: "ando", er: "iendo", ir: "iendo" },
  participle: { ar: "ado", er: "ido", ir: "ido" },
  present: { ar: "o as a amos áis an", er: "o es e emos éis en", ir: "o es e imos ís en" },
} as const;

export type Tense = keyof typeof ENDINGS;

export function endingsOf(tense: Tense, verbClass: VerbClass): string[] {
  return ENDINGS[tense][verbClass].split(" ");
}

/** The regular form. Persons count from 0, «yo», to 5, «ellos»; a gerund and a participle have only person 0. */
export function conjugate(infinitive: string, tense: Tense, person: number): string {
  const verbClass = VERB_CLASSES.find((ending) => infinitive.endsWith(ending));
  return infinitive.slice(0, -2) + (verbClass ? (endingsOf(tense, verbClass)[person] ?? "") : "");
}

/** Whether the regular form is the right one. A wrong form offered to a novelist is worse than none. */
export function canConjugate(infinitive: string, tense: Tense, person: number): boolean {
  if (!VERB_CLASSES.some((ending) => infinitive.endsWith(ending))) return false;
  if (tense === "preterite" && person === 0 && /(?:[cg]|gu|z)ar$/.test(infinitive)) return false;
  return !IRREGULAR[tense].has(infinitive);
}

const IRREGULAR: Readonly<Record<Tense, ReadonlySet<string>>> = {
  imperfect: words("ir ser ver"),
  preterite: words(
    `andar decir hacer poner saber traer ver dar ir estar tener venir querer poder caer oír leer creer huir pedir
    seguir sentir dormir repetir morir servir conseguir perseguir mentir reír sonreír detener`,
  ),
  gerund: words(
    `ir oír caer traer huir leer creer decir pedir seguir sentir repetir dormir morir servir vestir venir poder reír
    sonreír perseguir conseguir mentir preferir`,
  ),
  participle: words(
    "abrir romper cubrir descubrir escribir volver resolver morir poner hacer decir ver creer entreabrir",
  ),
  present: words(
    `andar ver oír caer traer hacer decir poner saber dar ir huir reír sonreír sentir pensar mover volver defender
    entender querer empezar comenzar contar encontrar cerrar perder dormir pedir repetir seguir perseguir conseguir jugar
    recordar mostrar poder morir conocer parecer ofrecer aparecer desaparecer crecer salir mantener sentarse quedarse
    detenerse cambiar brillar volar probar servir almorzar
    ascender atravesar continuar descender enmudecer extraviar fallecer perecer permanecer reconocer resolver
    resplandecer surgir detener relucir`,
  ),
};

function words(list: string): ReadonlySet<string> {
  return new Set(list.split(/\s+/));
}
