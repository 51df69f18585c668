/**
 * Texts for a sheet of named fields, which can also be seen as plain text.
 */
export const sheet = {
  name: "Nombre de la ficha",
  tagline: "Epíteto o resumen",
  taglineHint: "Una línea que lo describa",
  asText: "Ver como texto",
  asSheet: "Ver como hoja",
  untitledField: "Campo sin nombre",
  preamble: "Texto sin campo",
};
