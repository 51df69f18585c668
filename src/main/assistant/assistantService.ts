import type { AssistantConfigChange, AssistantLogEntry, AssistantReply, AssistantStatus } from "@marlevo/core";

/** The writing assistant, as the page's calls need it. The key never leaves the back end. */
export interface AssistantService {
  status(): Promise<AssistantStatus>;
  configure(change: AssistantConfigChange): Promise<AssistantStatus>;
  clearKey(): Promise<AssistantStatus>;
  /** Tests the request itself. */
  run(request: unknown): Promise<AssistantReply>;
  /** Newest first. */
  log(): Promise<readonly AssistantLogEntry[]>;
}
