/**
 * Texts shown in place of, or beside, a scene's text. They keep apart a file that cannot be read,
 * a text that is only on another device, an older text that can still be opened, and content that
 * this version cannot show.
 */
export const manuscript = {
  label: "Texto de la escena",
  opening: "La escena se está abriendo: ya puedes escribir",
  placeholder: "Elige una escena de la lista o crea una nueva.",
  unreadable: "No se pudo leer esta escena. Su archivo queda como está.",
  readAgain: "Volver a intentar",
  elsewhere:
    "El texto de esta escena no está en este equipo. Si la escribiste en otro, ábrela allí: quizá sea demasiado larga para la nube. Divídela y sincroniza, y llegará aquí. Si no, búscala en tus copias: «Seguridad», «Recuperar de una copia…».",
  beginAnew: "Empezar de nuevo aquí",
  outdated:
    "En este equipo solo hay un texto anterior de esta escena. El último está en el equipo en que la escribiste: ha crecido demasiado para la nube. Ábrela allí, divídela y sincroniza, y llegará aquí.",
  openOlder: "Abrir el texto anterior",
  unknown: "Esta escena tiene algo que esta versión no sabe mostrar. Su texto sigue a salvo, tal como estaba.",
};
