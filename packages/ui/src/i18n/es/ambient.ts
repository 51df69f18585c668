/**
 * Texts for the background sound control, with one message for a device without sound output and
 * another for failed playback.
 */
export const ambient = {
  button: "Sonido ambiental",
  idle: "Sonido",
  sound: "Sonido",
  volume: "Volumen",
  play: "Poner",
  stop: "Quitar",
  noOutput: "Este equipo no puede reproducir sonido.",
  failed: "No se pudo reproducir el sonido.",
  hint: "Suena de fondo mientras escribes, en cualquier pantalla. Nunca empieza solo al abrir la app.",
};
