/**
 * Texts for going back and forward between places, with their keys.
 */
export const nav = {
  back: "Volver",
  forward: "Adelante",
  backHint: "Volver al lugar anterior (Alt + ←)",
  forwardHint: "Ir al lugar siguiente (Alt + →)",
};
