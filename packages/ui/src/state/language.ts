import { isSame, type LangIssueKind, type LangSettings, normalizeLangSettings } from "@marlevo/core";
import { create } from "zustand";
import { readStoredJson, writeStored } from "./localStore";

type Limits = Pick<LangSettings, "repeatWindow" | "maxSentenceWords">;

interface Language {
  /** Whatever changes brings new settings, so whoever has to follow them compares the object. */
  readonly settings: LangSettings;
  setEnabled(kind: LangIssueKind, on: boolean): void;
  /** A number out of bounds becomes the nearest one that holds. */
  setLimits(limits: Partial<Limits>): void;
  setPhrases(phrases: readonly string[]): void;
  reset(): void;
}

export const LANGUAGE_STORAGE_KEY = "marlevo.language";

/** What the style checks look for in the author's Spanish. It belongs to this machine, not to a project. */
export const useLanguage = create<Language>()((set, get) => {
  function keep(raw: unknown): void {
    const settings = normalizeLangSettings(raw);
    if (isSame(settings, get().settings)) return;
    writeStored(LANGUAGE_STORAGE_KEY, JSON.stringify(settings));
    set({ settings });
  }

  return {
    settings: normalizeLangSettings(readStoredJson(LANGUAGE_STORAGE_KEY)),
    setEnabled(kind, on) {
      const { settings } = get();
      keep({ ...settings, enabled: { ...settings.enabled, [kind]: on } });
    },
    setLimits: (limits) => keep({ ...get().settings, ...limits }),
    setPhrases: (customPhrases) => keep({ ...get().settings, customPhrases }),
    reset: () => keep(null),
  };
});
