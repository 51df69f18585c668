export const lastCopy = {
  title: "Todo está guardado",
  body: "Solo falta terminar la copia de seguridad, y su disco va despacio. Si no quieres esperarla, cierra la ventana.",
};
