/**
 * Texts for the dialog that splits a scene at its Titles; preamble names the part before the first
 * one.
 */
export const split = {
  title: "Dividir en capítulos",
  intro_one: "Esta escena quedará en {{count}} capítulo:",
  intro_other: "Esta escena se dividirá en {{count}} capítulos, uno por cada Título:",
  preamble: "Inicio (el texto antes del primer Título)",
  safety: "Antes se guarda una copia de la escena completa. No se pierde nada.",
  confirm: "Dividir",
  cancel: "Cancelar",
};
