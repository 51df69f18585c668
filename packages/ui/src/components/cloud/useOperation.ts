import { failureWithReason } from "@marlevo/core";
import { useState } from "react";

/** What came of the author's last request. */
export interface Feedback {
  readonly kind: "status" | "alert";
  readonly text: string;
}

export const done = (text: string): Feedback => ({ kind: "status", text });
export const failed = (text: string): Feedback => ({ kind: "alert", text });

/** One request at a time, for a dialog that may be closed meanwhile. */
export function useOperation() {
  const [isBusy, setBusy] = useState(false);
  const [feedback, tell] = useState<Feedback | null>(null);

  /** What fails is told in its own words, and in these where it has none or only a reason. */
  async function run(task: () => Promise<Feedback | null>, otherwise: string): Promise<void> {
    setBusy(true);
    tell(null);
    try {
      tell(await task());
    } catch (error) {
      tell(failed(failureWithReason(otherwise, error)));
    } finally {
      setBusy(false);
    }
  }

  return { isBusy, feedback, tell, run };
}

export type Operation = ReturnType<typeof useOperation>;
