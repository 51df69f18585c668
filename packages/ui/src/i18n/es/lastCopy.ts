/**
 * Texts for a window that is still closing: one title, and a body for each thing it may wait for,
 * the cloud, an export or the backup.
 */
export const lastCopy = {
  title: "Todo está guardado",
  cloud:
    "Solo falta subir lo último a la nube, y la conexión va despacio. Si no quieres esperarla, cierra la ventana: subirá cuando vuelvas a abrir el proyecto.",
  print:
    "Solo falta terminar el archivo que estás exportando. Si cierras la ventana sin esperarlo, puede quedar sin hacer.",
  body: "Solo falta terminar la copia de seguridad, y su disco va despacio. Si no quieres esperarla, cierra la ventana.",
};
