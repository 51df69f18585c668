import { Select } from "../../components/base/Select";
import { t } from "../../i18n/t";
import { THEME_NAMES, useWorkspace } from "../../state/workspace";

export function ThemeSelect() {
  const { theme, setTheme } = useWorkspace();
  const options = THEME_NAMES.map((value) => ({ value, text: t(`theme.${value}`) }));
  return <Select quiet label={t("theme.label")} value={theme} options={options} onChange={setTheme} />;
}
