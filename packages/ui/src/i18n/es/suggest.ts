/**
 * Texts for the dialog that proposes lines as titles; none_option is an ordinary key, since only
 * the endings "_one" and "_other" mark forms.
 */
export const suggest = {
  title: "Posibles títulos",
  intro: "Estas líneas parecen títulos. Elige el estilo de cada una, o «No marcar».",
  none_option: "No marcar",
  none: "No encontré posibles títulos. Puedes marcarlos a mano con el selector de estilo.",
  apply_one: "Marcar {{count}} línea",
  apply_other: "Marcar {{count}} líneas",
  close: "Cerrar",
};
