export const lastCopy = {
  title: "Todo está guardado",
  cloud:
    "Solo falta subir lo último a la nube, y la conexión va despacio. Si no quieres esperarla, cierra la ventana: subirá cuando vuelvas a abrir el proyecto.",
  body: "Solo falta terminar la copia de seguridad, y su disco va despacio. Si no quieres esperarla, cierra la ventana.",
};
