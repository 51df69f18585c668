import type { LayoutLabels } from "@marlevo/layout-ui";
import { layoutScreen } from "../../i18n/es/layoutScreen";
import { t } from "../../i18n/t";

/** What the workspace says. Most of its texts go by the same name there. */
export const layoutLabels: LayoutLabels = {
  ...layoutScreen,
  empty: layoutScreen.noText,
  hint: layoutScreen.canvasHint,
  loading: layoutScreen.loadingText,
  masterEditing: (name) => t("layoutScreen.masterEditing", { name }),
  overlapWarn: (count) => t("layoutScreen.overlapWarn", { count }),
  pages: (count) => t("layoutScreen.pagesCount", { count }),
  pageOf: (total) => t("layoutScreen.pageOf", { total }),
  spread: (left, right) =>
    right === undefined ? t("layoutScreen.spreadOne", { page: left }) : t("layoutScreen.spreadBoth", { left, right }),
};
