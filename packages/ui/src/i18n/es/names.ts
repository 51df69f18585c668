/**
 * Texts for the notice that a written name differs from the glossary's.
 */
export const names = {
  label: "Aviso de nombres",
  notice: "Escribiste «{{found}}»; en tu glosario es «{{expected}}».",
  fix: "Corregir",
  other: "Es otra palabra",
};
