/**
 * Texts for the question whether to open a project that another device holds.
 */
export const lock = {
  title: "El proyecto ya está abierto en otro lado",
  body: "Está abierto en «{{device}}» (última señal: {{time}}). Si lo abres aquí también, los dos podrían pisarse los cambios.",
  cancel: "No abrir",
  force: "Abrir de todos modos",
};
