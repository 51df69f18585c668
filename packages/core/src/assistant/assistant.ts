export type AssistantTask = "correct" | "analyze" | "ask" | "ideas";

export interface AssistantStatus {
  readonly configured: boolean;
  readonly enabled: boolean;
  readonly model: string;
  /** The key's last four characters; the key itself never reaches the window. */
  readonly keyHint: string;
  readonly canStoreKey: boolean;
}

export interface AssistantConfigChange {
  readonly apiKey?: string;
  readonly model?: string;
  readonly enabled?: boolean;
}

export interface AssistantRequest {
  readonly task: AssistantTask;
  readonly text: string;
  readonly question?: string;
  readonly title?: string;
  readonly context?: string;
}

export interface AssistantReply {
  readonly task: AssistantTask;
  readonly summary: string;
  readonly suggestions: readonly {
    readonly original: string;
    readonly replacement: string;
    readonly reason: string;
    readonly kind: string;
  }[];
  readonly notes: readonly { readonly title: string; readonly detail: string; readonly kind: string }[];
  readonly answer: string;
  /** Proposals that went past the assistant's limits and were left out. */
  readonly dropped: number;
  /** Shown in place of a result. */
  readonly refused?: string;
}

export interface AssistantLogEntry {
  readonly at: string;
  readonly task: AssistantTask;
  readonly chars: number;
  readonly model: string;
  readonly preview: string;
  readonly contextChars: number;
  readonly ok: boolean;
  readonly error?: string;
}
