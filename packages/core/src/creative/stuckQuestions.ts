/**
 * Holds the questions for a scene that is stuck, and derives from them the shape of the answers.
 * The order here is the order in the summary, where stuckSummary puts the prefix and a colon
 * before each answer that is not blank. Because of "as const" the ids stay literal types.
 */
export const STUCK_QUESTIONS = [
  {
    id: "wants",
    label: "¿Qué quiere el personaje en esta escena?",
    hint: "Algo que pueda conseguir o perder antes del final: una llave, un sí, quedarse a solas.",
    prefix: "Quiere",
  },
  {
    id: "obstacle",
    label: "¿Qué se lo impide?",
    hint: "Alguien con buenas razones estorba más que la mala suerte.",
    prefix: "Se lo impide",
  },
  {
    id: "stakes",
    label: "¿Qué pierde si fracasa?",
    hint: "Si puede volver a intentarlo mañana sin que le cueste nada, todavía falta algo.",
    prefix: "Arriesga",
  },
  {
    id: "changes",
    label: "¿Qué ha cambiado al terminar la escena?",
    hint: "Compara la primera línea con la última: alguien debería saber, tener o deber algo distinto.",
    prefix: "Cambia",
  },
  {
    id: "reader",
    label: "¿Qué sabe el lector que el personaje no sabe?",
    hint: "Puede ser nada. Si es algo, quizá convenga contarlo antes.",
    prefix: "El lector sabe",
  },
] as const;

export type StuckQuestion = (typeof STUCK_QUESTIONS)[number];
/**
 * Any question may go unanswered, and a key that is no question's id is a type error.
 */
export type StuckAnswers = Readonly<Partial<Record<StuckQuestion["id"], string>>>;
