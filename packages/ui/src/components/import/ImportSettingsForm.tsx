/*
 * Draws the choices of how the files come in, with the current values taken from the props. It
 * holds no values itself: a control that changes sends its one field to the controller, and the
 * new settings arrive with the next render. Some choices depend on others, so controls are
 * disabled or left out according to the mode and the target.
 */
import { Checkbox, Radio, Select } from "@marlevo/kit";
import { useId } from "react";
import { t } from "../../i18n/t";
import { IMPORT_TARGETS, type ImportSettings } from "../../state/projectState";
import { useController } from "../../state/useProject";

export function ImportSettingsForm({ settings }: { readonly settings: ImportSettings }) {
  // Ties the label to the select with an id that stays unique on the page.
  const targetId = useId();
  const { setSettings } = useController().importer;
  // recognizeStyles is one boolean behind two radios: exactly one of them is ticked. While it is
  // false, splitting and detecting are disabled but still show their own values.
  const { recognizeStyles, splitByChapters, detectChapterHeadings, wrapInRootFolder, target, lore } = settings;
  // The box for lore exists only while the target is "bible". Choosing another target hides it and
  // sends no change of lore.
  return (
    <fieldset className="mlv-import__settings">
      <legend className="mlv-import__heading">{t("import.settings")}</legend>
      <Radio
        name="import-mode"
        label={t("import.modeText")}
        hint={t("import.modeTextHint")}
        checked={!recognizeStyles}
        onChange={() => setSettings({ recognizeStyles: false })}
      />
      <Radio
        name="import-mode"
        label={t("import.modeStyles")}
        hint={t("import.modeStylesHint")}
        checked={recognizeStyles}
        onChange={() => setSettings({ recognizeStyles: true })}
      />
      <Checkbox
        label={t("import.split")}
        hint={t("import.splitHint")}
        disabled={!recognizeStyles}
        checked={splitByChapters}
        onChange={(checked) => setSettings({ splitByChapters: checked })}
      />
      <Checkbox
        label={t("import.detect")}
        disabled={!recognizeStyles}
        checked={detectChapterHeadings}
        onChange={(checked) => setSettings({ detectChapterHeadings: checked })}
      />
      <Checkbox
        label={t("import.wrap")}
        checked={wrapInRootFolder}
        onChange={(checked) => setSettings({ wrapInRootFolder: checked })}
      />
      <div className="mlv-import__target">
        <label htmlFor={targetId}>{t("import.target")}</label>
        <Select
          id={targetId}
          value={target}
          options={IMPORT_TARGETS.map((value) => ({ value, text: t(`import.targets.${value}`) }))}
          onChange={(value) => setSettings({ target: value })}
        />
      </div>
      {target === "bible" && (
        <Checkbox label={t("import.lore")} checked={lore} onChange={(checked) => setSettings({ lore: checked })} />
      )}
    </fieldset>
  );
}
