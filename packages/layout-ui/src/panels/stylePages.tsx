/*
 * Lays out the pages of the style dialog, one list for paragraph styles and one for character
 * styles, as elements that are made once when the module loads. The elements carry only field
 * names and label keys. The draft, the inherited values and the words are read through useStyle
 * when General, Rule and Hint render, so the same constant serves whichever style is being edited
 * and whichever language is in use. In General an edit goes back through `change` with a function
 * that makes the next draft from the one before it, and the summary is worked out anew from the
 * draft on each render.
 */
import { Field, Select, TextInput } from "@marlevo/kit";
import type { ReactNode } from "react";
import {
  AlignField,
  ChoiceField,
  ColorField,
  FamilyField,
  FieldRow,
  FlagField,
  FontStyleField,
  NumberField,
  useStyle,
} from "./StyleFields";
import { type StyleKind, withField } from "./styleDraft";
import type { StyleText } from "./styleLabels";
import { styleSummary } from "./styleSummary";

/** A page of the style dialog. */
export interface StylePage {
  /**
   * A key and not the text itself: whoever shows the page has to look it up in the labels.
   */
  readonly title: StyleText;
  /**
   * Made before any style is open, so it can't close over a draft or a label; what depends on them
   * has to be read inside a component with useStyle.
   */
  readonly fields: ReactNode;
}

/**
 * In the fields `name` says which value of the style is edited and `label` which word stands
 * beside it, and the two may differ: lineHeight is labelled "leading", balanceLines "balance".
 * Paragraph styles offer `tracking` twice, under catBasic and catJustify, and both name the same
 * value. Character styles have a smallCaps flag where paragraph styles choose a caseMode. The
 * Record demands a list for each StyleKind, so a new kind without pages doesn't compile.
 */
export const STYLE_PAGES: Readonly<Record<StyleKind, readonly StylePage[]>> = {
  paragraph: [
    { title: "catGeneral", fields: <General kind="paragraph" /> },
    {
      title: "catBasic",
      fields: (
        <>
          <FamilyField name="fontFamily" />
          <FontStyleField />
          <FieldRow>
            <NumberField name="fontSize" label="fontSize" />
            <NumberField name="lineHeight" label="leading" />
            <NumberField name="tracking" label="tracking" step={5} />
          </FieldRow>
          <ChoiceField name="kerning" />
          <ChoiceField name="caseMode" />
          <FlagField name="underline" label="underline" />
          <FlagField name="strike" label="strike" />
          <FlagField name="ligatures" label="ligatures" />
        </>
      ),
    },
    {
      title: "catAdvanced",
      fields: (
        <>
          <FieldRow>
            <NumberField name="skew" label="skew" step={1} />
          </FieldRow>
          <Hint text="advancedHint" />
        </>
      ),
    },
    {
      title: "catIndents",
      fields: (
        <>
          <AlignField />
          <ChoiceField name="alignLast" />
          <FlagField name="balanceLines" label="balance" />
          <FieldRow>
            <NumberField name="firstLineIndent" label="indentFirst" />
            <NumberField name="indentLeft" label="indentLeft" />
            <NumberField name="indentRight" label="indentRight" />
          </FieldRow>
          <FieldRow>
            <NumberField name="spaceBefore" label="spaceBefore" />
            <NumberField name="spaceAfter" label="spaceAfter" />
          </FieldRow>
          <FlagField name="noIndentAfterBreak" label="noIndentAfterBreak" />
        </>
      ),
    },
    {
      title: "catRules",
      fields: (
        <>
          <Rule name="ruleAbove" />
          <Rule name="ruleBelow" />
          <Hint text="ruleHint" />
        </>
      ),
    },
    {
      title: "catBorder",
      fields: (
        <>
          <FieldRow>
            <NumberField name="border.weight" label="borderWeight" />
            <NumberField name="border.padding" label="borderPadding" />
          </FieldRow>
          <ColorField name="border.color" label="ruleColor" />
        </>
      ),
    },
    {
      title: "catShading",
      fields: (
        <>
          <ColorField name="shading.color" label="shadingColor" />
          <FieldRow>
            <NumberField name="shading.padding" label="shadingPadding" />
          </FieldRow>
        </>
      ),
    },
    {
      title: "catBreaks",
      fields: (
        <>
          <FlagField name="pageBreakBefore" label="pageBreak" />
          <FlagField name="startOnRight" label="startRight" />
          <FlagField name="pageBreakAfter" label="pageBreakAfter" />
          <FlagField name="keepWithNext" label="keepNext" />
          <FlagField name="keepLinesTogether" label="keepLines" />
          <FieldRow>
            <NumberField name="orphans" label="orphans" step={1} />
            <NumberField name="widows" label="widows" step={1} />
          </FieldRow>
        </>
      ),
    },
    {
      title: "catHyphen",
      fields: (
        <>
          <FlagField name="hyphenate" label="hyphenate" />
          <FieldRow>
            <NumberField name="hyphenMinWord" label="hyphenMinWord" step={1} />
            <NumberField name="hyphenMinBefore" label="hyphenMinBefore" step={1} />
            <NumberField name="hyphenMinAfter" label="hyphenMinAfter" step={1} />
          </FieldRow>
          <FlagField name="hyphenCaps" label="hyphenCaps" />
          <Hint text="hyphenateHint" />
        </>
      ),
    },
    {
      title: "catJustify",
      fields: (
        <>
          <ChoiceField name="justifyMethod" />
          <FieldRow>
            <NumberField name="wordSpacing" label="wordSpacing" step={5} />
            <NumberField name="tracking" label="tracking" step={5} />
          </FieldRow>
        </>
      ),
    },
    {
      title: "catDropCap",
      fields: (
        <>
          <FieldRow>
            <NumberField name="dropCapLines" label="dropLines" step={1} />
            <NumberField name="dropCapChars" label="dropChars" step={1} />
          </FieldRow>
          <FamilyField name="dropCapFamily" />
          <FlagField name="dropCapBold" label="dropBold" />
          <ColorField name="dropCapColor" label="dropColor" />
          <Hint text="dropHint" />
        </>
      ),
    },
    { title: "catColor", fields: <ColorField name="color" label="color" /> },
  ],
  character: [
    { title: "catGeneral", fields: <General kind="character" /> },
    {
      title: "catBasic",
      fields: (
        <>
          <FamilyField name="fontFamily" />
          <FontStyleField />
          <FieldRow>
            <NumberField name="fontSize" label="fontSize" />
            <NumberField name="tracking" label="tracking" step={5} />
          </FieldRow>
          <FlagField name="underline" label="underline" />
          <FlagField name="smallCaps" label="smallCaps" />
        </>
      ),
    },
    { title: "catColor", fields: <ColorField name="color" label="color" /> },
  ],
};

/**
 * Stands first for both kinds; `kind` only picks the items of the summary and adds a hint for
 * character styles. Both edits hand `change` a function of the draft before, so they don't rest on
 * the draft this render happened to see.
 */
function General({ kind }: { readonly kind: StyleKind }) {
  // `draft` holds what the style itself says and `inherited` what lies beneath it. The summary
  // spreads the draft last, so its values win: an inherited fontSize of 11 under a draft with 14
  // reads as 14. A spread copies undefined too, so a key left in the draft with that value would
  // hide the inherited one.
  const { draft, inherited, change, bases, labels } = useStyle();
  // A basedOn that isn't among the bases shows as "none", but the draft keeps it until the author
  // picks something. The select can only hold strings, so "" stands for no base and is turned back
  // into undefined before it reaches the draft. The status role lets screen readers announce the
  // summary as it changes.
  return (
    <>
      <Field label={labels.name}>
        <TextInput
          own
          maxLength={80}
          value={draft.name}
          onChange={({ target }) => change((before) => withField(before, "name", target.value))}
        />
      </Field>
      <Select
        label={labels.basedOn}
        value={bases.some(({ id }) => id === draft.basedOn) ? (draft.basedOn ?? "") : ""}
        options={[{ value: "", text: labels.none }, ...bases.map((base) => ({ value: base.id, text: base.name }))]}
        onChange={(id) => change((before) => withField(before, "basedOn", id || undefined))}
      />
      <div className="mlv-style-summary">
        <h4 className="mlv-label">{labels.summary}</h4>
        <p role="status">{styleSummary(draft, { ...inherited, ...draft }, kind, labels)}</p>
        <Hint text="fromBase" />
        {kind === "character" && <Hint text="characterHint" />}
      </div>
    </>
  );
}

/**
 * The one name does two jobs: it is the label key of the legend and the first half of three field
 * names, so "ruleAbove" gives "ruleAbove.weight", "ruleAbove.offset" and "ruleAbove.color".
 * Another rule would need its name in StyleText as well.
 */
function Rule({ name }: { readonly name: "ruleAbove" | "ruleBelow" }) {
  const { labels } = useStyle();
  // Both rules use the same three labels, so the fieldset and its legend are what tells them
  // apart, for a screen reader too.
  return (
    <fieldset className="mlv-style-rule">
      <legend className="mlv-heading">{labels[name]}</legend>
      <FieldRow>
        <NumberField name={`${name}.weight`} label="ruleWeight" />
        <NumberField name={`${name}.offset`} label="ruleOffset" />
      </FieldRow>
      <ColorField name={`${name}.color`} label="ruleColor" />
    </fieldset>
  );
}

/**
 * Takes the key of a text because the page lists are built before any labels are known; the words
 * are looked up when the hint renders.
 */
function Hint({ text }: { readonly text: StyleText }) {
  return <p className="mlv-small">{useStyle().labels[text]}</p>;
}
