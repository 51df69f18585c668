/**
 * Texts for the state of saving, from unsaved changes to a retry.
 */
export const save = {
  saved: "Guardado",
  pending: "Cambios sin guardar…",
  saving: "Guardando…",
  error: "No se pudo guardar. Reintentando…",
  slowDisk: "el disco tarda en responder",
};
