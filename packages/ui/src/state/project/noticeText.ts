import { t } from "../../i18n/t";
import type { ProjectNotice } from "../projectState";

/** With the reason behind it, where the text itself does not say why. */
export function noticeText({ key, values }: Pick<ProjectNotice, "key" | "values">): string {
  const text = t(key, values);
  const message = values?.message ?? "";
  return text.includes(`${message}`) ? text : t("notice.because", { text, message });
}
