/**
 * Texts for the offer to return to the paragraph left by a search.
 */
export const returnSpot = {
  label: "Volver a donde estabas",
  back: "↩ Volver a donde estaba",
  hint: "Te lleva de vuelta al párrafo donde estabas antes de buscar (Ctrl+Mayús+L)",
  dismiss: "Quedarme aquí",
};
