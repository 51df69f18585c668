/** What the styles panel and the style dialog say, in the author's language. */
export interface StyleLabels extends Readonly<Record<StyleText, string>> {
  /**
   * Each language puts the style's name where its own sentence needs it, so this is a function.
   * The fixed words come from the Record above: a key added to StyleText has to be given in each
   * object typed as StyleLabels, or it doesn't compile.
   */
  confirmDelete(name: string): string;
  /**
   * `where` arrives as finished text and is set into the sentence as it is, so whoever calls this
   * has to put the places into words first.
   */
  usedIn(where: string): string;
  /**
   * The bare number comes in, so the choice between singular and plural belongs to each language:
   * 1 and 3 may need different words, not just another figure.
   */
  inUseWhere(frames: number): string;
}

// biome-ignore format: a word list reads better in rows
export type StyleText =
  // the panel
  | "paragraphTitle" | "applyHint" | "applyReady" | "listLabel" | "newParagraph" | "edit" | "duplicate" | "remove"
  | "confirmYes" | "confirmNo"
  | "usesTitle" | "usesHint" | "useParagraph" | "useChapterTitle" | "useSubtitle" | "useEpigraph" | "useSceneBreak"
  | "characterTitle" | "charNone" | "charApply" | "emptyCharacter" | "newCharacter"
  | "fontsTitle" | "fontsNone" | "fontsAdd" | "fontsHint"
  // writing on a page
  | "applyTo" | "byType"
  // the list of fonts
  | "fontsGroupProject" | "fontsGroupBook" | "fontsGroupSans" | "fontsGroupDisplay" | "fontsGroupSystem" | "fontsNoMatch"
  // the dialog
  | "dialogParagraph" | "dialogCharacter" | "preview" | "ok" | "cancel" | "inherit" | "yes" | "no" | "colorNone"
  | "catGeneral" | "name" | "basedOn" | "none" | "summary" | "summaryEmpty" | "fromBase" | "characterHint"
  | "catBasic" | "fontFamily" | "fontStyle" | "fsNormal" | "fsBold" | "fsItalic" | "fsBoldItalic" | "fontSize" | "leading"
  | "kerning" | "kerningAuto" | "kerningNone" | "tracking" | "caseMode" | "caseNormal" | "caseUpper" | "caseLower"
  | "caseSmall" | "underline" | "strike" | "ligatures" | "smallCaps"
  | "catAdvanced" | "skew" | "advancedHint"
  | "catIndents" | "align" | "alignLeft" | "alignCenter" | "alignRight" | "alignJustify" | "alignLast" | "alignLastAuto"
  | "balance" | "indentFirst" | "indentLeft" | "indentRight" | "spaceBefore" | "spaceAfter" | "noIndentAfterBreak"
  | "catRules" | "ruleAbove" | "ruleBelow" | "ruleWeight" | "ruleOffset" | "ruleColor" | "ruleHint"
  | "catBorder" | "borderWeight" | "borderPadding"
  | "catShading" | "shadingColor" | "shadingPadding"
  | "catBreaks" | "pageBreak" | "startRight" | "pageBreakAfter" | "keepNext" | "keepLines" | "orphans" | "widows"
  | "catHyphen" | "hyphenate" | "hyphenMinWord" | "hyphenMinBefore" | "hyphenMinAfter" | "hyphenCaps" | "hyphenateHint"
  | "catJustify" | "wordSpacing" | "justifyMethod" | "justifyWord" | "justifyLetter"
  | "catDropCap" | "dropLines" | "dropChars" | "dropFamily" | "dropBold" | "dropColor" | "dropHint"
  | "catColor" | "color";
