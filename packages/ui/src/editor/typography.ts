import { create } from "zustand";
import { readStored, writeStored } from "../state/localStore";

export const QUOTE_MARKS = {
  spanish: { opening: "«", closing: "»" },
  english: { opening: "“", closing: "”" },
} as const;

export type QuoteStyle = keyof typeof QUOTE_MARKS;

export const QUOTES_STORAGE_KEY = "marlevo.quotes";

interface Typography {
  readonly quoteStyle: QuoteStyle;
  setQuoteStyle(style: QuoteStyle): void;
}

/** How the author's typing is set. It belongs to this machine, not to a project. */
export const useTypography = create<Typography>()((set) => ({
  quoteStyle: readStored(QUOTES_STORAGE_KEY) === "english" ? "english" : "spanish",
  setQuoteStyle(quoteStyle) {
    writeStored(QUOTES_STORAGE_KEY, quoteStyle);
    set({ quoteStyle });
  },
}));
