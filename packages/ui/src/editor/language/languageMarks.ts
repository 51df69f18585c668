/*
 * Analyzes the style of paragraphs and keeps the findings as decorations that can be looked up by
 * position. Each look sends only the blocks that have no result under the current settings, stores
 * their marks by block node, then joins the marks of the requested blocks into one set for the
 * document. An issue travels in its decoration's spec without offsets, and the lookup works these
 * out again from where the decoration now stands.
 */
import { type LangIssue, type LangSettings, remembered } from "@marlevo/core";
import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { t } from "../../i18n/t";
import { useLanguage } from "../../state/language";
import { decorationsByBlock } from "../decorationsByBlock";
import { textWithPlaces } from "../docText";
import { checkPlugin, type TextCheck } from "./checkPlugin";
import "./languageMarks.css";
import { createLanguageService, type LanguageService } from "./languageService";

/** Underlines the style issues that the author wants to see. It never changes the text. */
export const LanguageMarks = Extension.create({
  name: "languageMarks",
  addProseMirrorPlugins: () => [checkPlugin({ key, pauseMs: 400, store: useLanguage, start: startStyleCheck })],
});

export interface PlacedIssue {
  readonly issue: LangIssue;
  /** Where it lies in the whole text. */
  readonly from: number;
}

/** What is marked at a place of the text, or else right before it. */
export function languageIssuesAt(state: EditorState, pos: number): readonly PlacedIssue[] {
  const marks = key.getState(state);
  if (!marks) return [];
  const here = marks.find(pos, pos + 1);
  // `find` also returns marks that only touch the range: one over 5–9 is still found at 9 by the
  // first search, and at 10 by this one.
  const found = here.length > 0 ? here : marks.find(Math.max(0, pos - 1), pos);
  return found.map(({ from, to, spec }) => {
    // Offsets in an issue count from the start of its block's content: with content starting at
    // 12, a mark over 15–20 gives 3 and 8, while the outer `from` stays 15.
    const start = state.doc.resolve(from).start();
    return { issue: { ...spec, from: from - start, to: to - start }, from };
  });
}

const key = new PluginKey<DecorationSet>("mlvLanguage");

function startStyleCheck(again: () => void): TextCheck {
  let service: LanguageService | undefined;
  return {
    async look({ doc }, blocks) {
      const { settings } = useLanguage.getState();
      // Taken together with the settings before the wait, so that a late answer is stored under
      // the settings it was made for.
      const marks = marksWith(settings);
      const unknown = [...blocks].filter((block) => !marks.has(block) && textWithPlaces(block).trim());
      if (unknown.length > 0) {
        service ??= createLanguageService(again);
        const items = unknown.map((block, index) => ({ key: index, text: textWithPlaces(block) }));
        // Blocks missing from the answer get no entry, so a later look asks for them again.
        for (const { key: index, issues } of await service.analyze(items, settings)) {
          const block = unknown[index];
          if (block) marks.set(block, DecorationSet.create(block, issues.map(markOf)));
        }
      }
      return decorationsByBlock(doc, (block) => (blocks.has(block) && marks.get(block)) || DecorationSet.empty);
    },
    destroy: () => service?.destroy(),
  };
}

/** A paragraph is looked at once, for as long as it and the settings stay as they are. */
const marksWith = remembered((_: LangSettings) => new WeakMap<Node, DecorationSet>());

function markOf({ from, to, ...issue }: LangIssue): Decoration {
  const title = t(`language.issue.${issue.kind}`, { detail: issue.detail ?? "" });
  return Decoration.inline(from, to, { class: `mlv-lang mlv-lang--${issue.kind}`, title }, issue);
}
