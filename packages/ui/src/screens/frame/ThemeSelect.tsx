import { Select, THEME_NAMES } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useWorkspace } from "../../state/workspace";

export function ThemeSelect() {
  const { theme, setTheme } = useWorkspace();
  const options = THEME_NAMES.map((value) => ({ value, text: t(`theme.${value}`) }));
  return <Select quiet label={t("theme.label")} value={theme} options={options} onChange={setTheme} />;
}
