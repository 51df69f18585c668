import type { AssistantConfigChange } from "@marlevo/core";
import type { AssistantService } from "../assistant/assistantService";
import { expectObject } from "./checks";
import type { FamilyHandlers } from "./handlers";

export function assistantHandlers(assistant: AssistantService): FamilyHandlers<"assistant"> {
  return {
    "assistant:status": () => assistant.status(),
    "assistant:configure": ([change]) => {
      const { apiKey, enabled, model } = expectObject<AssistantConfigChange>(change, "Ajustes");
      return assistant.configure({
        ...(apiKey !== undefined && { apiKey }),
        ...(enabled !== undefined && { enabled }),
        ...(model !== undefined && { model }),
      });
    },
    "assistant:clear-key": () => assistant.clearKey(),
    "assistant:run": ([request]) => assistant.run(request),
    "assistant:log": () => assistant.log(),
  };
}
