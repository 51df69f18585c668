/** The project's own kinds of fichas and what its lore menu shows. */
export interface LoreSettings {
  readonly custom: readonly CustomCategory[];
  readonly hidden: readonly string[];
  readonly order?: readonly string[];
}

export interface CustomCategory {
  readonly id: string;
  readonly name: string;
  readonly singular: string;
  readonly fields: readonly string[];
}
