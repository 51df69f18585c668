/** Places of pages from 0, both included. */
export interface PageRange {
  readonly from: number;
  readonly to: number;
}

/** What the author may choose to print. */
export type PdfScope = "page" | "chapter" | "range" | "book";

interface PagesToChooseFrom {
  readonly count: number;
  /** The place of the page at which the author is. */
  readonly active: number;
  /** The places where chapters begin, in their order. */
  readonly titlePages: readonly number[];
  /** As typed, from 1. */
  readonly from?: number;
  readonly to?: number;
}

export function pdfRange(
  scope: PdfScope,
  { count, active, titlePages, from = 1, to = count }: PagesToChooseFrom,
): PageRange {
  const last = Math.max(0, count - 1);
  const within = (index: number) => Math.min(Math.max(Math.round(index) || 0, 0), last);
  const here = within(active);
  switch (scope) {
    case "page":
      return { from: here, to: here };
    case "book":
      return { from: 0, to: last };
    case "range": {
      const [a, b] = [within(from - 1), within(to - 1)];
      return { from: Math.min(a, b), to: Math.max(a, b) };
    }
    case "chapter": {
      const next = titlePages.find((page) => page > here) ?? count;
      return { from: within(titlePages.findLast((page) => page <= here) ?? 0), to: within(next - 1) };
    }
  }
}
