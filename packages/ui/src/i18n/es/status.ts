/**
 * Texts for counts and position; count chooses the form, while value is the number shown.
 */
export const status = {
  words_one: "{{value}} palabra",
  words_other: "{{value}} palabras",
  pages_one: "≈ {{value}} página",
  pages_other: "≈ {{value}} páginas",
  selected_one: "{{value}} seleccionada",
  selected_other: "{{value}} seleccionadas",
  position: "{{scene}} de {{chapter}}",
};
