/*
 * Decides on this side, before a model is asked, whether a request may be sent, and words the
 * reason in Spanish if not. The sizes come from ASSISTANT_LIMITS; the wish for a long text is
 * recognised by patterns that run over the folded question, so they are written in small letters
 * without accents.
 */
import { foldText } from "../text/foldText";
import { formatCount } from "../text/formatCount";
import type { AssistantRequest } from "./assistant";
import { ASSISTANT_LIMITS } from "./assistantLimits";

export const REFUSAL_REWRITE =
  "No escribo ni reescribo textos largos: soy una herramienta, no un escritor. Puedo señalarte qué mejorar, corregir un fragmento corto o darte ideas; el texto lo escribes tú.";

/** Why a request may not leave the computer, or null. */
export function checkAssistantRequest({ task, text, question = "", context = "" }: AssistantRequest): string | null {
  const { tasks, maxContextChars, maxQuestionChars } = ASSISTANT_LIMITS;
  const { length } = text.trim();
  const { maxInputChars } = tasks[task];
  // A question may come without text, but text that does come with it is still held to the limit
  // of its task below.
  if (length === 0 && task !== "ask") return "No hay texto: selecciona un fragmento o abre una escena.";
  if (context.length > maxContextChars) return "El contexto del mundo es demasiado largo.";
  if (length > maxInputChars) {
    return task === "correct"
      ? `Selecciona menos texto (hasta ${formatCount(maxInputChars)} caracteres, un par de párrafos). Para revisar una escena entera usa «Analizar escena».`
      : `El texto es demasiado largo para esta tarea (hasta ${formatCount(maxInputChars)} caracteres).`;
  }
  if (task !== "ask") return null;
  const asked = question.trim();
  if (!asked) return "Escribe tu pregunta.";
  if (asked.length > maxQuestionChars)
    return `La pregunta es muy larga (hasta ${formatCount(maxQuestionChars)} caracteres).`;
  return asksForLongRewrite(asked) ? REFUSAL_REWRITE : null;
}

/** Whether somebody wants a long text written or written anew. */
export function asksForLongRewrite(question: string): boolean {
  const folded = foldText(question);
  // Only the wish is looked for without the questions that ASKS takes out. «¿Puedes escribir toda
  // la escena por mí?» stays whole: «puedes escrib» is the wish and «toda» the long text.
  return (WISH.test(folded.replace(ASKS, "")) || GIVE_ME.test(folded)) && LONG_TEXT.test(folded);
}

/**
 * Beginnings of words, with no word end asked for behind them: «continu» finds «continua» and
 * «continuar».
 */
const VERBS = "(?:re)?escrib|redact|rehaz|rehac|rehag|inven|continu|termin";
/** What begins a sentence with such a verb, or asks somebody to do it. */
const WISH = new RegExp(
  `(?:^|[.:;,!¡]\\s*|\\b(?:y|ahora|favor|puedes|podrias|quieres|quiero|quisiera|necesito)\\s+(?:que\\s+)?(?:(?:me|lo|la)\\s+)?)(?:${VERBS})`,
);
/** "¿Quién escribe las cartas de este capítulo?" wants no text. */
const ASKS = /¿(?:(?:por|para|de|a|en) )?(?:que|como|cuando|donde|quien|cual)\b[^?]*/g;
const GIVE_ME = /\b(?:dame|hazme) (?:el|la|un|una) (?:texto|escena|capitulo|continuacion)\b/;
const LONG_TEXT =
  /\b(?:tod[oa]s?|enter[oa]|complet[oa]|capitulos?|escenas?|libro|novela|historia|cuento|relato|siguiente parte)\b/;
