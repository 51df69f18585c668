/** How the author's page looks while writing; the printed book has styles of its own. */
export interface WritingSettings {
  readonly paragraph: {
    readonly align: "justify" | "left";
    readonly sizePt: number;
    readonly lineHeight: number;
  };
  readonly wordsPerPage: number;
}
