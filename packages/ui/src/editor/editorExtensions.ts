import type { AnyExtension, Extensions } from "@tiptap/core";
import { BaseKit } from "./baseKit";
import { BlockEnter } from "./blockEnter";
import { ChapterTitle, Epigraph, LayoutStyleAttribute, Subtitle } from "./blockStyles";
import { DialogueDash } from "./dialogueDash";
import { DocSearch } from "./docSearch";
import { DraggedWords } from "./draggedWords";
import { FindHighlight } from "./findHighlight";
import { ForeignText } from "./foreignText";
import { GlossaryTerm } from "./glossaryTerm";
import { KeptSelection } from "./keptSelection";
import { LayoutCharStyle } from "./layoutCharStyle";
import { LongDash } from "./longDash";
import { BookmarkPaste, NotePaste } from "./markerPaste";
import { BookmarkMarker, NoteMarker } from "./markers";
import { ParagraphTab } from "./paragraphTab";
import { PastedLines } from "./pastedLines";
import { PlaceToType } from "./placeToType";
import { SceneBreak } from "./sceneBreak";
import { SmartQuotes } from "./smartQuotes";
import { TypedCharacters } from "./typedCharacters";
import { UndoPhrases } from "./undoPhrases";
import { WideMarks } from "./wideMarks";
import { WorkHighlight, WorkUnderline } from "./workMarks";

/**
 * What every editor of scene text is made of, so that each reads and writes the same documents.
 * The order decides which typing rule is tried first. `checks` only draw on the text.
 */
export function editorExtensions(checks: Extensions = []): Extensions {
  const own = [
    PlaceToType,
    ChapterTitle,
    Subtitle,
    Epigraph,
    LayoutStyleAttribute,
    LayoutCharStyle,
    BlockEnter,
    SceneBreak,
    DialogueDash,
    SmartQuotes,
    LongDash,
    FindHighlight,
    KeptSelection,
    DocSearch,
    ...checks,
    GlossaryTerm,
    NoteMarker,
    NotePaste,
    WorkHighlight,
    WorkUnderline,
    BookmarkMarker,
    BookmarkPaste,
    TypedCharacters,
    ForeignText,
    PastedLines,
    DraggedWords,
    ParagraphTab,
    UndoPhrases,
    WideMarks,
  ];
  return [BaseKit, ...own.map(inOrder)];
}

/** Among extensions of one priority the toolkit tries the last one first. */
function inOrder(extension: AnyExtension, place: number): AnyExtension {
  return extension.config.priority ? extension : extension.extend({ priority: 99 - place });
}
