import type { LayoutBundle } from "@marlevo/core";
import { hiddenStoryFrame } from "@marlevo/layout-engine";
import { mmBox } from "../pages/mmBox";
import { useLabels } from "../workspace/labels";
import type { EmptyPages } from "./useEmptyPages";

interface WriteHereProps {
  readonly bundle: LayoutBundle;
  readonly page: number;
  readonly emptyPages: EmptyPages;
}

/** Offers a page that the author has put in, and that the book's text goes past, to be written on. */
export function WriteHere({ bundle, page, emptyPages }: WriteHereProps) {
  const { pageWriteHere } = useLabels();
  const frame = hiddenStoryFrame(bundle, page);
  return (
    frame && (
      <button
        type="button"
        className="mlv-write-here"
        style={mmBox(frame)}
        disabled={!emptyPages.isReady}
        onPointerDown={(press) => press.stopPropagation()} // it is no press on the page
        onClick={() => void emptyPages.write(page)}
      >
        {pageWriteHere}
      </button>
    )
  );
}
