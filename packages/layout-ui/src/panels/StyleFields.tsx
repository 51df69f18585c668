/*
 * The fields of the style dialog, each bound by name to one property of the draft. They take
 * everything from StyleContext, so a field needs little more than its name and label. A property
 * that is undefined in the draft is inherited, and the fields show the inherited value as a hint,
 * a placeholder or an entry of the menu. Edits go back as functions from the old draft to the new
 * one, and clearing a field sets its property to undefined again.
 */
import {
  AlignCenterIcon,
  AlignJustifyIcon,
  AlignLeftIcon,
  AlignRightIcon,
  Button,
  type Choice,
  Field,
  moveFocus,
  Select,
  useFieldControl,
} from "@marlevo/kit";
import { fontFamilies } from "@marlevo/layout-engine";
import { type ComponentProps, createContext, type ReactNode, useContext } from "react";
import { NumberInput } from "../fields/NumberInput";
import { FontPicker } from "./FontPicker";
import type { FontChoice } from "./fontChoices";
import {
  type ChoiceName,
  type ColorName,
  type FieldName,
  type FlagName,
  fieldOf,
  isOfNothing,
  type NumberName,
  type StyleDraft,
  type StyleValues,
  withField,
} from "./styleDraft";
import type { StyleLabels, StyleText } from "./styleLabels";
import { ALIGN_TEXTS, fontStyleText } from "./styleSummary";

/** What every field of the style dialog works on. */
export interface StyleEditing {
  readonly draft: StyleDraft;
  /**
   * What the draft's base resolves to, without the draft's own values. A property is undefined if
   * nothing along the way sets it.
   */
  readonly inherited: StyleValues;
  /** The styles that it can be based on. */
  readonly bases: readonly StyleDraft[];
  /**
   * Takes a function and not a finished draft, so that edits made in quick succession build on one
   * another.
   */
  readonly change: (change: (draft: StyleDraft) => StyleDraft) => void;
  readonly labels: StyleLabels;
  readonly fonts: readonly FontChoice[];
  readonly onPreviewFonts?: ((families: readonly string[]) => void) | undefined;
}

/**
 * Null outside a provider, which useStyle turns into an error instead of a field that edits
 * nothing.
 */
export const StyleContext = createContext<StyleEditing | null>(null);

export function useStyle(): StyleEditing {
  const style = useContext(StyleContext);
  if (!style) throw new Error("This field stands outside the style dialog.");
  return style;
}

/** One field of the style: the draft's own value, the one it would inherit, and the way to change it. */
function useStyleField<Value>(name: FieldName) {
  // The type argument isn't checked against the name, so each caller has to give the type that its
  // property really has.
  const { draft, inherited, change } = useStyle();
  return {
    own: fieldOf(draft, name) as Value | undefined,
    inherited: fieldOf(inherited, name) as Value | undefined,
    disabled: isOfNothing(draft, name),
    set: (value: Value | undefined) => change((before) => withField(before, name, value)),
  };
}

interface NumberFieldProps {
  readonly name: NumberName;
  readonly label: StyleText;
  readonly step?: number;
}

/**
 * An emptied input must arrive at set as undefined, for that is what leaves the number to the base
 * style.
 */
export function NumberField({ name, label, step = 0.1 }: NumberFieldProps) {
  const { labels } = useStyle();
  const { own, inherited, disabled, set } = useStyleField<number>(name);
  return (
    <Field label={labels[label]}>
      <NumberInput value={own} inherited={inherited} step={step} disabled={disabled} onChange={set} />
    </Field>
  );
}

/**
 * Three states in one menu: undefined is the empty value, true is yes and false is no. An own
 * false therefore still overrides an inherited true. Where nothing is inherited, ligatures count
 * as on and every other flag as off.
 */
export function FlagField({ name, label }: { readonly name: FlagName; readonly label: StyleText }) {
  const { labels } = useStyle();
  const { own, inherited, set } = useStyleField<boolean>(name);
  return (
    <InheritingSelect
      label={labels[label]}
      value={own === undefined ? "" : own ? "yes" : "no"}
      inherited={(inherited ?? name === "ligatures") ? labels.yes : labels.no}
      options={[
        { value: "yes", text: labels.yes },
        { value: "no", text: labels.no },
      ]}
      onChange={(value) => set(value === "" ? undefined : value === "yes")}
    />
  );
}

/** The texts of the values, by the name of their field; the field's own label goes by that name too. */
const CHOICE_TEXTS = {
  kerning: { auto: "kerningAuto", none: "kerningNone" },
  caseMode: { normal: "caseNormal", upper: "caseUpper", lower: "caseLower", smallCaps: "caseSmall" },
  alignLast: { auto: "alignLastAuto", ...ALIGN_TEXTS },
  justifyMethod: { word: "justifyWord", letter: "justifyLetter" },
} as const satisfies Record<Exclude<ChoiceName, "align">, Readonly<Record<string, StyleText>>>;

/**
 * The keys in CHOICE_TEXTS are the values stored in the style, and their order there is the order
 * in the menu. A dash stands for the inherited value when there is none or it has no text.
 */
export function ChoiceField({ name }: { readonly name: keyof typeof CHOICE_TEXTS }) {
  const { labels } = useStyle();
  const { own, inherited, set } = useStyleField<string>(name);
  const options = Object.entries(CHOICE_TEXTS[name]).map(([value, text]) => ({ value, text: labels[text] }));
  return (
    <InheritingSelect
      label={labels[name]}
      value={own ?? ""}
      inherited={options.find(({ value }) => value === inherited)?.text ?? "—"}
      options={options}
      onChange={(value) => set(value || undefined)}
    />
  );
}

/** Bold and italic as one choice. */
export function FontStyleField() {
  const { draft, inherited, change, labels } = useStyle();
  // One of the two is enough to make the choice the draft's own.
  const isOwn = draft.bold !== undefined || draft.italic !== undefined;
  const styles = [
    { bold: false, italic: false },
    { bold: true, italic: false },
    { bold: false, italic: true },
    { bold: true, italic: true },
  ];
  return (
    <InheritingSelect
      label={labels.fontStyle}
      value={isOwn ? fontStyleText(draft) : ""}
      inherited={labels[fontStyleText(inherited)]}
      options={styles.map(fontStyleText).map((value) => ({ value, text: labels[value] }))}
      onChange={(value) => {
        // The empty value matches no style, so chosen is undefined and both properties go back to
        // being inherited. Any other choice sets both, even to false: regular text on a bold base
        // needs bold: false, as leaving it out would inherit the bold.
        const chosen = styles.find((style) => fontStyleText(style) === value);
        // Both properties change in one step, so no draft with only one of them updated is ever
        // drawn.
        change((before) => withField(withField(before, "bold", chosen?.bold), "italic", chosen?.italic));
      }}
    />
  );
}

interface InheritingSelectProps {
  readonly label: string;
  /** Empty while it is inherited. */
  readonly value: string;
  readonly inherited: string;
  readonly options: readonly Choice<string>[];
  readonly onChange: (value: string) => void;
}

/**
 * The empty string is kept for the entry that inherits, which comes first and names the inherited
 * value. No option passed in may use it as its own value.
 */
function InheritingSelect({ label, value, inherited, options, onChange }: InheritingSelectProps) {
  const { labels } = useStyle();
  return (
    <Field label={label} className="mlv-style-line">
      <Select
        value={value}
        options={[{ value: "", text: `${labels.inherit}: ${inherited}` }, ...options]}
        onChange={onChange}
        data-inherited={value === "" || undefined}
      />
    </Field>
  );
}

/**
 * The order of the buttons from left to right, which the arrow keys follow as well.
 */
const ALIGNS = ["left", "center", "right", "justify"] as const;
const ALIGN_ICONS = {
  left: <AlignLeftIcon />,
  center: <AlignCenterIcon />,
  right: <AlignRightIcon />,
  justify: <AlignJustifyIcon />,
};

/** Pressing the chosen one again leaves the alignment to the style below. */
export function AlignField() {
  const { labels } = useStyle();
  // Only an own value presses a button. An inherited one is told in the hint, and pressing its
  // button makes it the draft's own.
  const { own, inherited, set } = useStyleField<keyof typeof ALIGN_TEXTS>("align");
  return (
    <Field
      group
      label={labels.align}
      hint={!own && inherited && `${labels.inherit}: ${labels[ALIGN_TEXTS[inherited]]}`}
      className="mlv-style-line"
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it hears the arrow keys of its buttons */}
      <div className="mlv-toggles--joined mlv-style-aligns" onKeyDown={moveFocus}>
        {ALIGNS.map((align) => (
          <Button
            key={align}
            pressed={align === own}
            aria-label={labels[ALIGN_TEXTS[align]]}
            title={labels[ALIGN_TEXTS[align]]}
            onClick={() => set(align === own ? undefined : align)}
          >
            {ALIGN_ICONS[align]}
          </Button>
        ))}
      </div>
    </Field>
  );
}

/**
 * Shown when neither the draft nor its base has a colour, because a colour input can't be empty.
 * It is not stored unless it is picked.
 */
const INK = "#24241f";

/**
 * The swatch looks the same for an own and an inherited colour; the button beside it tells them
 * apart, being enabled only when there is an own one to remove.
 */
export function ColorField({ name, label }: { readonly name: ColorName; readonly label: StyleText }) {
  const { labels } = useStyle();
  const { own, inherited, disabled, set } = useStyleField<string>(name);
  return (
    <Field label={labels[label]} className="mlv-style-line">
      <div className="mlv-style-color">
        <Swatch value={own ?? inherited ?? INK} disabled={disabled} onChange={({ target }) => set(target.value)} />
        <Button kind="quiet" disabled={own === undefined} onClick={() => set(undefined)}>
          {labels.colorNone}
        </Button>
      </div>
    </Field>
  );
}

/**
 * The order of the spreads matters: what the caller passes wins over what the surrounding field
 * provides, and the class name wins over both.
 */
function Swatch(props: ComponentProps<"input">) {
  return <input type="color" {...useFieldControl()} {...props} className="mlv-swatch" />;
}

export function FamilyField({ name }: { readonly name: "fontFamily" | "dropCapFamily" }) {
  const { labels, fonts, inherited: base, onPreviewFonts } = useStyle();
  // The picker reports every keystroke, so the draft follows the typing. It knows no undefined: an
  // unset family goes in as an empty string, and an empty string comes back out as undefined,
  // which inherits again. For drop caps without an inherited family of their own, the placeholder
  // falls back to the inherited text family.
  const { own, inherited, set } = useStyleField<string>(name);
  const label = name === "fontFamily" ? labels.fontFamily : labels.dropFamily;
  return (
    <Field label={label}>
      <FontPicker
        label={label}
        value={own ?? ""}
        placeholder={fontFamilies(inherited ?? base.fontFamily).join(", ")}
        choices={fonts}
        groupLabels={{
          project: labels.fontsGroupProject,
          book: labels.fontsGroupBook,
          sans: labels.fontsGroupSans,
          display: labels.fontsGroupDisplay,
          system: labels.fontsGroupSystem,
        }}
        noMatch={labels.fontsNoMatch}
        onPreview={onPreviewFonts}
        onChange={(family) => set(family || undefined)}
      />
    </Field>
  );
}

/** Short fields that belong together. */
export function FieldRow({ children }: { readonly children: ReactNode }) {
  return <div className="mlv-style-row">{children}</div>;
}
