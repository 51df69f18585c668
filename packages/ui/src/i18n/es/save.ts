export const save = {
  saved: "Guardado",
  pending: "Cambios sin guardar…",
  saving: "Guardando…",
  error: "No se pudo guardar. Reintentando…",
};
