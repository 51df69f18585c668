/**
 * Spanish builds more words than a dictionary can list: gatito, tristísimo, permítame, tenés.
 * These are the plain words that such a form may come from; it is well spelt when one of them is.
 */
export function possibleRoots(word: string): readonly string[] {
  return [...rootsOfSmallAndGreat(word), ...verbsBeforePronouns(word), ...infinitivesOfVoseo(word)];
}

/** The word with an accent on one of its vowels, in every way there is. */
export function accentedForms(word: string): readonly string[] {
  if (/[áéíóú]/.test(word)) return [];
  return [...word.matchAll(/[aeiou]/g)].map(
    ({ 0: vowel, index }) => word.slice(0, index) + ACCENTED.get(vowel) + word.slice(index + 1),
  );
}

const ACCENTED = new Map([..."aeiou"].map((vowel, i) => [vowel, "áéíóú"[i]]));

/** gatito: gato. amiguita: amiga. vocecita: voz. cajoncillo: cajón. rarísima: rara. */
function rootsOfSmallAndGreat(word: string): string[] {
  const stems = ["", "c", "ec"].flatMap((link) => {
    const stem = new RegExp(`^(.{3,})${link}(?:it|ill|ísim)[oa]s?$`).exec(word)?.[1];
    return stem ? [plainStem(stem)] : [];
  });
  const roots = stems.flatMap((stem) => ["", "o", "a", "e"].map((ending) => stem + ending));
  return roots.flatMap((root) => [root, ...accentedForms(root)]);
}

/** Before an i, Spanish writes the sounds of c, g and z another way: poquito, amiguito, cabecita. */
function plainStem(stem: string): string {
  if (stem.endsWith("qu")) return `${stem.slice(0, -2)}c`;
  if (stem.endsWith("gu")) return stem.slice(0, -1);
  return stem.replace(/c$/, "z");
}

/** permítame: permita. hagámoslo: hagamos. vámonos: vamos. Without its accent such a form is a mistake. */
function verbsBeforePronouns(word: string): string[] {
  const afterOne = withoutPronoun(word);
  return [...afterOne, ...afterOne.flatMap(withoutPronoun)]
    .filter((verb) => verb.length > 2 && /[áéíóú]/.test(verb))
    .map((verb) => verb.normalize("NFD").replace("\u0301", "").normalize("NFC").replace(/mo$/, "mos"));
}

const PRONOUNS = ["me", "te", "se", "nos", "os", "lo", "la", "le", "los", "las", "les"];

function withoutPronoun(word: string): string[] {
  return PRONOUNS.filter((pronoun) => word.endsWith(pronoun)).map((pronoun) => word.slice(0, -pronoun.length));
}

/** tenés, podés, mirá: tener, poder, mirar. */
function infinitivesOfVoseo(word: string): string[] {
  const [, stem, vowel] = /^(...+)([áéí])s?$/.exec(word) ?? [];
  return stem && vowel ? [`${stem}${vowel.normalize("NFD").charAt(0)}r`] : [];
}
