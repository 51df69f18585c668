import { reasonOf } from "@marlevo/core";
import { useEffect, useEffectEvent, useState } from "react";

export type Answer<Value> = { readonly value: Value } | { readonly failure: string };

/**
 * What the outside answers to a question; null until then. Late answers to earlier questions are dropped.
 * Another `round` asks the same again, and the former answer stands until the new one is there.
 */
export function useAnswer<Value>(question: string, ask: () => Promise<Value>, round = 0): Answer<Value> | null {
  const [latest, setLatest] = useState<{ readonly question: string; readonly answer: Answer<Value> } | null>(null);
  const askNow = useEffectEvent(ask);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another round is a reason to ask again
  useEffect(() => {
    let isWanted = true;
    const take = (answer: Answer<Value>) => isWanted && setLatest({ question, answer });
    askNow().then(
      (value) => take({ value }),
      (error) => take({ failure: reasonOf(error) }),
    );
    return () => {
      isWanted = false;
    };
  }, [question, round]);
  return latest?.question === question ? latest.answer : null;
}
