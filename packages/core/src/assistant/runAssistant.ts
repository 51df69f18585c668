import type { AssistantReply, AssistantRequest } from "./assistant";
import { ASSISTANT_LIMITS } from "./assistantLimits";
import { checkAssistantRequest } from "./checkRequest";
import { assistantSystemPrompt, assistantUserMessage } from "./instructions";
import { emptyReply, parseAssistantReply } from "./readReply";

export interface AssistantPrompt {
  readonly system: string;
  readonly user: string;
  readonly maxTokens: number;
  readonly effort: "low" | "medium";
}

/** The way to a model. What it fails with may be shown to the author. */
export interface AssistantProvider {
  complete(prompt: AssistantPrompt): Promise<string>;
}

/** One question, one answer. A request that may not be sent is answered with the reason, and nothing leaves the computer. */
export async function runAssistant(provider: AssistantProvider, request: AssistantRequest): Promise<AssistantReply> {
  const refused = checkAssistantRequest(request);
  if (refused) return { ...emptyReply(request), refused };
  const { maxOutputTokens, effort } = ASSISTANT_LIMITS.tasks[request.task];
  const raw = await provider.complete({
    system: assistantSystemPrompt(request.task),
    user: assistantUserMessage(request),
    maxTokens: maxOutputTokens,
    effort,
  });
  return parseAssistantReply(request, raw);
}
