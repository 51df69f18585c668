import { useState } from "react";
import { readStoredJson, writeStored } from "./localStore";
import { useProject } from "./useProject";

type Texts = Readonly<Record<string, string>>;

/** What the author has written but not yet sent to the project. It waits on this machine until they come back to it. */
export function useUnsentTexts(place: string): [texts: Texts, change: (texts: Texts) => void] {
  const project = useProject((state) => state.manifest?.id);
  const key = `marlevo.unsent.${place}.${project}`;
  const [texts, setTexts] = useState(() => read(key));
  return [
    texts,
    (changed) => {
      writeStored(key, JSON.stringify(changed));
      setTexts(changed);
    },
  ];
}

function read(key: string): Texts {
  const stored = Object.entries(readStoredJson(key) ?? {});
  return Object.fromEntries(stored.filter(([, text]) => typeof text === "string"));
}
