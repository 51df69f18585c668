/** One of the things the author can choose between. */
export interface Choice<Value> {
  readonly value: Value;
  readonly text: string;
  /** Shown while the pointer rests on it. */
  readonly hint?: string | undefined;
  readonly disabled?: boolean | undefined;
}
