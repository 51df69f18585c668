import { type LoreSettings, normalizeLoreSettings } from "@marlevo/core";
import { t } from "../../i18n/t";
import { SHORTCUT_ACTIONS } from "../../state/shortcuts";

export interface Destination {
  readonly action: string;
  readonly name: string;
}

/** Where shortcuts can lead in this project: the same places in every one, then its own lore categories. */
export function destinationsOf(lore: LoreSettings | undefined): readonly Destination[] {
  return [
    ...SHORTCUT_ACTIONS.map((action) => ({ action, name: t(`shortcuts.actions.${action}`) })),
    ...normalizeLoreSettings(lore).custom.map(({ id, name }) => ({
      action: id,
      name: t("shortcuts.customLabel", { name }),
    })),
  ];
}
