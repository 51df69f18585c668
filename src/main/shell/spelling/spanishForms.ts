/**
 * Spanish builds more words than a dictionary can list: gatito, tristísimo, permítame, tenés.
 * These are the plain words that such a form may come from; it is well spelt when one of them is.
 */
export function possibleRoots(word: string): readonly string[] {
  return [...rootsOfSmallAndGreat(word), ...verbsBeforePronouns(word)];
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

/**
 * permítame: permita. hagámoslo: hagamos. decírmelo: decir. acercóse: acercó.
 * Without its accent, or with another, such a form is a mistake.
 */
function verbsBeforePronouns(word: string): string[] {
  const afterOne = withoutPronoun(word);
  const afterTwo = withoutTwoPronouns(word);
  const accented = [...afterOne, ...afterTwo].filter((verb) => STRESSED_BEFORE_END.test(verb));
  const plain = [...accented, ...afterTwo.filter((verb) => STRESSED_AT_END.test(verb))]
    .filter((verb) => verb.length > 2)
    .map((verb) => withoutAccent(verb).replace(/mo$/, "mos"));
  return [...plain, ...afterOne.filter((verb) => /[éíó]$/.test(verb))];
}

const STRESSED_BEFORE_END = /[áéíóú][^aeiouáéíóú]*[aeiou]+[^aeiouáéíóúr]*$/;
const STRESSED_AT_END = /[áéíóú][^aeiouáéíóú]*$/;
const PRONOUNS = ["me", "te", "se", "nos", "os", "lo", "la", "le", "los", "las", "les"];

function withoutPronoun(word: string): string[] {
  return PRONOUNS.filter((pronoun) => word.endsWith(pronoun)).map((pronoun) => word.slice(0, -pronoun.length));
}

/** Of two, «se» is the first. */
function withoutTwoPronouns(word: string): string[] {
  return word.endsWith("se") ? [] : withoutPronoun(word).flatMap(withoutPronoun);
}

/** tenés, usá: tener, usar. fijate, oíme: fijar, oír. contámelo: contar. */
export function infinitivesOfVos(word: string): string[] {
  const stressed = [word.replace(/s$/, ""), ...withoutTwoPronouns(word)].filter((verb) => /..[áéí]$/.test(verb));
  const plain = /(?:se|[^nl]os)$/.test(word) ? [] : withoutPronoun(word).filter((verb) => /.[aeií]$/.test(verb));
  return [...stressed.filter((verb) => !FORMER.test(verb)).map(withoutAccent), ...plain].map((verb) => `${verb}r`);
}

function withoutAccent(word: string): string {
  return word.normalize("NFD").replace("\u0301", "").normalize("NFC");
}

/** Once written so, and no forms of vos. */
const FORMER = /^fu[éí]$/;
