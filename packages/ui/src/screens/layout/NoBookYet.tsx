import { Button, EmptyText, Screen, ScreenHead, takeFreeKeyboard } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import { BringBook } from "./BringBook";
import { useEscape } from "./useEscape";

/** What there is before the first book was brought. */
export function NoBookYet({ onBrought }: { readonly onBrought: (layoutId: string) => void }) {
  const [isBringing, setIsBringing] = useState(false);
  useEscape(isBringing, () => setIsBringing(false));
  return (
    <Screen ref={takeFreeKeyboard} aria-label={t("layoutScreen.books")} className="mlv-layouts-none">
      <ScreenHead title={t("layoutScreen.title")} hint={t("layoutScreen.intro")}>
        <Button kind="primary" aria-expanded={isBringing} onClick={() => setIsBringing(!isBringing)}>
          {t("layoutScreen.bring")}
        </Button>
      </ScreenHead>
      {isBringing ? <BringBook layouts={[]} onBrought={onBrought} /> : <EmptyText>{t("layoutScreen.empty")}</EmptyText>}
    </Screen>
  );
}
