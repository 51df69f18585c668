/*
 * Turns the raw text of a model's answer into an AssistantReply that keeps to set limits. The JSON
 * object is cut out of the text first, and an empty reply for the task is then filled with the
 * parts that task may have. Fields of a wrong type become empty text or an empty list, so a
 * malformed answer yields less content instead of an exception.
 */
import { type Fields, isRec, listOf } from "../record/storedValues";
import { cutTo } from "../text/cleanLine";
import type { AssistantReply, AssistantRequest } from "./assistant";
import { ASSISTANT_LIMITS as LIMITS } from "./assistantLimits";

export function emptyReply({ task }: AssistantRequest): AssistantReply {
  return { task, summary: "", suggestions: [], notes: [], answer: "", dropped: 0 };
}

/** What a model answered, within the bounds of what may be shown and applied. It never fails. */
export function parseAssistantReply(request: AssistantRequest, raw: string): AssistantReply {
  const reply = emptyReply(request);
  const answered = extractJson(raw);
  if (!answered) return { ...reply, refused: "No pude leer la respuesta del asistente. Inténtalo de nuevo." };
  return {
    ...reply,
    summary: textOf(answered, "summary", 400),
    ...(request.task === "correct" && readSuggestions(request.text, answered)),
    ...((request.task === "analyze" || request.task === "ideas") && readNotes(answered)),
    ...(request.task === "ask" && { answer: textOf(answered, "answer", LIMITS.maxAnswerChars) }),
  };
}

/** The object inside an answer, whatever stands around it. */
export function extractJson(raw: string): Fields | null {
  try {
    // With no braces at all this is slice(-1, 0), an empty string, which JSON.parse rejects, so
    // the catch below answers null.
    const value: unknown = JSON.parse(raw.slice(raw.indexOf("{"), raw.lastIndexOf("}") + 1));
    return isRec(value) ? value : null;
  } catch {
    return null;
  }
}

function readSuggestions(text: string, answered: Fields): Pick<AssistantReply, "suggestions" | "dropped"> {
  const suggestions: AssistantReply["suggestions"][number][] = [];
  let replaced = 0;
  let dropped = 0;
  for (const item of listOf(answered.suggestions).filter(isRec)) {
    // Neither text is trimmed, unlike the reason and the kind: the original has to match the
    // author's text character for character, spaces included.
    const { original, replacement } = { original: rawText(item.original), replacement: rawText(item.replacement) };
    // The limits are checked in the order the model gave, so an early long replacement can use up
    // the room of later ones. For a text of 10 characters the total may reach 40 plus the share of
    // those 10.
    const isKept =
      suggestions.length < LIMITS.maxSuggestions &&
      original !== "" &&
      original.length <= LIMITS.maxOriginalChars &&
      original !== replacement &&
      text.includes(original) &&
      replacement.length <= LIMITS.maxGrowthFactor * original.length + LIMITS.maxGrowthExtra &&
      replaced + replacement.length <= LIMITS.maxTotalReplacementShare * text.length + SHORT_TEXTS_EXTRA;
    if (!isKept) {
      dropped++;
      continue;
    }
    // Only kept suggestions count towards the total.
    replaced += replacement.length;
    const reason = textOf(item, "reason", LIMITS.maxDetailChars);
    suggestions.push({ original, replacement, reason, kind: textOf(item, "kind", MAX_KIND_CHARS) || "estilo" });
  }
  return { suggestions, dropped };
}

function readNotes(answered: Fields): Pick<AssistantReply, "notes" | "dropped"> {
  const notes = listOf(answered.notes)
    .filter(isRec)
    .map((item) => ({
      title: textOf(item, "title", 120),
      detail: textOf(item, "detail", LIMITS.maxDetailChars),
      kind: textOf(item, "kind", MAX_KIND_CHARS),
    }))
    .filter(({ title, detail }) => title || detail);
  // Notes with neither title nor detail are gone by now and don't count as dropped; only those
  // beyond the limit do.
  return { notes: notes.slice(0, LIMITS.maxNotes), dropped: Math.max(0, notes.length - LIMITS.maxNotes) };
}

const MAX_KIND_CHARS = 24;
/** So that a single word can be corrected too. */
const SHORT_TEXTS_EXTRA = 40;

function rawText(value: unknown): string {
  return typeof value === "string" ? value : "";
}

function textOf(item: Fields, field: string, maxChars: number): string {
  return cutTo(rawText(item[field]).trim(), maxChars);
}
