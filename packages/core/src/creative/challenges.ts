/*
 * Holds a fixed list of writing exercises in Spanish and picks one on request. The choice itself
 * is left to pickAnother, which gets the list, the source of chance and a test that recognises the
 * challenge shown before. Nothing is remembered here: a caller that wants no repetition has to
 * keep the id of the last challenge and hand it in with the next request.
 */
import { pickAnother, type Random } from "./pick";

export interface Challenge {
  /**
   * Must be unique in the list, or several entries would count as the previous one. After a change
   * here, an id that a caller still holds matches nothing.
   */
  readonly id: string;
  readonly title: string;
  /**
   * Not compared when picking, like the title, so both can be reworded freely.
   */
  readonly instruction: string;
}

/**
 * Entries are recognised by id and not by position, so a new one can go anywhere. The type forbids
 * changes to the list, but nothing freezes it at run time.
 */
export const CHALLENGES: readonly Challenge[] = [
  {
    id: "sin-adjetivos",
    title: "Sin adjetivos",
    instruction:
      "Describe el cuarto en el que estás en diez líneas y sin un solo adjetivo. Deja el trabajo a los verbos.",
  },
  {
    id: "mentira-pequena",
    title: "Una mentira pequeña",
    instruction: "Haz que un personaje mienta sobre algo sin importancia. No digas por qué: que se note en sus manos.",
  },
  {
    id: "misma-frase",
    title: "Ida y vuelta",
    instruction: "Abre y cierra una escena con la misma frase. Consigue que al final signifique otra cosa.",
  },
  {
    id: "silla-vacia",
    title: "La silla vacía",
    instruction: "Sienta a cenar a dos personas la noche siguiente a un entierro. Prohíbeles mencionarlo.",
  },
  {
    id: "marcha-atras",
    title: "Marcha atrás",
    instruction: "Cuenta una discusión desde el portazo hasta el saludo. Para cuando descubras dónde empezó de verdad.",
  },
  {
    id: "lista-de-la-compra",
    title: "La lista de la compra",
    instruction: "Escribe la lista de la compra de alguien que acaba de tomar una decisión grave. No añadas nada más.",
  },
  {
    id: "cien-palabras",
    title: "Cien palabras justas",
    instruction: "Cuenta una despedida en cien palabras exactas. Si te pasas, empieza por quitar las explicaciones.",
  },
  {
    id: "testigo-equivocado",
    title: "El testigo equivocado",
    instruction:
      "Vuelve a contar una escena tuya con los ojos de alguien que pasaba por allí y lo entendió todo al revés.",
  },
  {
    id: "apagon",
    title: "Apagón",
    instruction: "Se va la luz en mitad de una conversación. Narra el minuto siguiente sin describir nada que se vea.",
  },
  {
    id: "sin-punto",
    title: "Sin punto",
    instruction: "Escribe un viaje entero en una sola frase. Pon el punto cuando el personaje llegue, no antes.",
  },
  {
    id: "solo-preguntas",
    title: "Solo preguntas",
    instruction: "Escribe un diálogo de doce réplicas, todas preguntas. Que al terminar sepamos quién tiene el poder.",
  },
  {
    id: "tres-duenos",
    title: "Tres dueños",
    instruction: "Elige un objeto que tengas a mano y hazlo cambiar de dueño tres veces en una página.",
  },
  {
    id: "instrucciones",
    title: "Instrucciones para irse",
    instruction:
      "Explica paso a paso cómo abandonar una casa. Deja que el quinto paso delate a quien da las instrucciones.",
  },
  {
    id: "vaso-en-el-aire",
    title: "El vaso en el aire",
    instruction: "El vaso ha resbalado y aún no ha tocado el suelo. Llena media página antes de que se rompa.",
  },
  {
    id: "buenos-modales",
    title: "Buenos modales",
    instruction:
      "Haz que tu peor personaje le haga un favor sincero a alguien. Escríbelo sin ironía y sin cobrárselo después.",
  },
  {
    id: "ultima-vez",
    title: "La última vez",
    instruction:
      "Muestra a alguien haciendo por última vez algo que hace a diario. No lo sabe: que lo cuente el ritmo, no el narrador.",
  },
];

/** Never the same one twice in a row. */
export function pickChallenge(random: Random, previousId?: string): Challenge {
  // Without previousId the test compares with undefined and matches no entry, so nothing is marked
  // as a repetition. With "apagon" it holds for that entry alone.
  return pickAnother(CHALLENGES, random, (challenge) => challenge.id === previousId);
}
