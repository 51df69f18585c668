export const manuscript = {
  label: "Texto de la escena",
  placeholder: "Elige una escena de la lista o crea una nueva.",
  unreadable: "No se pudo leer esta escena. Su archivo queda como está.",
  readAgain: "Volver a intentar",
  unknown: "Esta escena tiene algo que esta versión no sabe mostrar. Su texto sigue a salvo, tal como estaba.",
};
