export const manuscript = {
  label: "Texto de la escena",
  placeholder: "Elige una escena en el Binder o crea una nueva.",
};
