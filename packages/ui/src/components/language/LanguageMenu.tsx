/*
 * Draws the popover where the author sets the language checks. The checkboxes and the quote select
 * write to their stores at once, while the number and phrase boxes hold their own text and hand it
 * over through `useKept`. The quote style comes from `useTypography`; the rest lives in
 * `useLanguage`, whose setters tidy what they are given.
 */
import { LANG_ISSUE_KINDS, LANG_LIMITS } from "@marlevo/core";
import "../../editor/language/languageMarks.css";
import { Checkbox, Field, Popover, Select, TextArea, TextInput } from "@marlevo/kit";
import { useTypography } from "../../editor/typography";
import { t } from "../../i18n/t";
import { useLanguage } from "../../state/language";
import "./LanguageMenu.css";
import { useKept } from "@marlevo/kit";

/** What is underlined in the author's Spanish, and which quotes they type. */
export function LanguageMenu() {
  return (
    <Popover label={t("language.title")} text={t("language.title")} hint={t("language.hint")}>
      <div className="mlv-language">
        <Kinds />
        <QuoteStyleSelect />
        <LimitInput label={t("language.repeatWindow")} limit="repeatWindow" />
        <LimitInput label={t("language.maxSentence")} limit="maxSentenceWords" />
        <PhrasesInput />
        <p className="mlv-small">{t("language.note")}</p>
      </div>
    </Popover>
  );
}

/** Each kind shows the look of its marks. */
function Kinds() {
  const { settings, setEnabled } = useLanguage();
  return (
    <div>
      {LANG_ISSUE_KINDS.map((kind) => (
        <Checkbox
          key={kind}
          label={<span className={`mlv-lang mlv-lang--${kind}`}>{t(`language.kinds.${kind}`)}</span>}
          checked={settings.enabled[kind]}
          onChange={(on) => setEnabled(kind, on)}
        />
      ))}
    </div>
  );
}

function QuoteStyleSelect() {
  // The only setting here that belongs to the typography store, so resetting `useLanguage` is a
  // separate matter from it.
  const { quoteStyle, setQuoteStyle } = useTypography();
  return (
    <Select
      label={t("language.quoteStyle")}
      value={quoteStyle}
      options={[
        { value: "spanish", text: t("language.quotesSpanish") },
        { value: "english", text: t("language.quotesEnglish") },
      ]}
      onChange={setQuoteStyle}
    />
  );
}

interface LimitInputProps {
  readonly label: string;
  readonly limit: keyof typeof LANG_LIMITS;
}

/** Only a finished number is brought within its bounds: on the way to 30 the author types a 3. */
function LimitInput({ label, limit }: LimitInputProps) {
  const { settings, setLimits } = useLanguage();
  const kept = useKept(keep);

  function keep(box: HTMLInputElement): void {
    // The box is read raw and the store does the bounding: an emptied box gives `Number("")`,
    // which is 0, and `repeatWindow` then ends at 5; a typed 250 ends at 100.
    setLimits({ [limit]: Number(box.value) });
    // Read through `getState`, since `settings` above still belongs to the render before the
    // change. The box must be written by hand, because a new `defaultValue` does not replace what
    // was typed.
    box.value = String(useLanguage.getState().settings[limit]);
  }

  return (
    <Field label={label}>
      <TextInput
        type="number"
        {...LANG_LIMITS[limit]}
        defaultValue={settings[limit]}
        {...kept}
        onKeyDown={({ key, currentTarget }) => {
          // Enter keeps the number while the focus stays in the box.
          if (key === "Enter") keep(currentTarget);
        }}
      />
    </Field>
  );
}

function PhrasesInput() {
  const { settings, setPhrases } = useLanguage();
  // One phrase per line, passed on untidied: blank lines, double spaces and repeats are left to
  // `setPhrases`.
  const kept = useKept(({ value }: HTMLTextAreaElement) => setPhrases(value.split("\n")));
  return (
    <Field label={t("language.custom")}>
      <TextArea own defaultValue={settings.customPhrases.join("\n")} {...kept} />
    </Field>
  );
}
