export const ambient = {
  button: "Sonido ambiental",
  idle: "Sonido",
  sound: "Sonido",
  volume: "Volumen",
  play: "Poner",
  stop: "Quitar",
  hint: "Suena de fondo mientras escribes, en cualquier pantalla. Nunca empieza solo al abrir la app.",
};
