// A place in a block's text is counted in four ways that look alike. All count UTF-16 units from 0.

/** In one run of the block. */
export type RunOffset = Offset<"run">;

/** In the text that flows through the pages, soft hyphens included. */
export type FlowOffset = Offset<"flow">;

/** In the piece of the flowing text that one frame shows. */
export type SliceOffset = Offset<"slice">;

/** In the author's own text: a line break is one letter; markers and soft hyphens are none. */
export type LetterOffset = Offset<"letter">;

type Offset<Text extends string> = number & { readonly [text]: Text };
declare const text: unique symbol;
