import { EmptyText, Screen, ScreenHead, takeFreeKeyboard } from "@marlevo/kit";
import { t } from "../../i18n/t";
import type { WorkMode } from "../../state/workspace";

/** Stands where a mode has no screen yet. */
export function ScreenToCome({ mode }: { readonly mode: WorkMode }) {
  return (
    <Screen ref={takeFreeKeyboard} aria-label={t(`modes.${mode}`)}>
      <ScreenHead title={t(`modes.${mode}`)} />
      <EmptyText>{PURPOSES[mode]}</EmptyText>
    </Screen>
  );
}

const PURPOSES: Partial<Record<WorkMode, string>> = {
  creative: "Aquí tendrás a mano ideas, retos y consejos para cuando una escena se atasque.",
  layout: "Aquí darás forma a las páginas del libro, hasta dejarlo listo para la imprenta.",
};
