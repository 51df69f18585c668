import { useEffect, useEffectEvent, useState } from "react";

/** The dialog that leads from the pages to a PDF. */
export interface PdfDoor {
  /** Whether the pages stand as they are stored, with the whole text. Nothing else can be printed. */
  readonly isReady: boolean;
  /** Null while it is closed; for the whole book when it was asked for from elsewhere. */
  readonly opened: "here" | "book" | null;
  readonly open: () => void;
  readonly close: () => void;
}

interface PdfRequest {
  readonly isReady: boolean;
  readonly isEmpty: boolean;
  readonly isRequested: boolean | undefined;
  readonly onRequestTaken: (() => void) | undefined;
}

/** A request from elsewhere is answered as soon as the pages are ready. A book without text has nothing to answer. */
export function usePdf({ isReady, isEmpty, isRequested = false, onRequestTaken }: PdfRequest): PdfDoor {
  const [opened, setOpened] = useState<PdfDoor["opened"]>(null);
  const takeRequest = useEffectEvent(() => {
    if (isReady) setOpened("book");
    onRequestTaken?.();
  });
  useEffect(() => {
    if (isRequested && (isReady || isEmpty)) takeRequest();
  }, [isRequested, isReady, isEmpty]);
  return { isReady, opened, open: () => setOpened("here"), close: () => setOpened(null) };
}
