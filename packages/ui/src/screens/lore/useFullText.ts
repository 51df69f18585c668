import type { SearchResult } from "@marlevo/core";
import { useEffect, useState } from "react";
import { useController } from "../../state/useProject";

export interface FullTextAnswer {
  readonly needle: string;
  readonly results: readonly SearchResult[];
  readonly failed: boolean;
}

const TYPING_PAUSE_MS = 250;

/** The texts that hold the words, best first. null until the answer for these very words is there. */
export function useFullText(needle: string): FullTextAnswer | null {
  const { host } = useController();
  const [answer, setAnswer] = useState<FullTextAnswer | null>(null);

  useEffect(() => {
    if (needle === "") return;
    let isWanted = true;
    const timer = setTimeout(async () => {
      const found = await host.search(needle).catch(() => null);
      if (isWanted) setAnswer({ needle, results: found?.results ?? [], failed: found === null });
    }, TYPING_PAUSE_MS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [host, needle]);

  return answer?.needle === needle ? answer : null;
}
