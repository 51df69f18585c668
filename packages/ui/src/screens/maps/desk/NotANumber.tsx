import { t } from "../../../i18n/t";

/** Below a box whose text could not be read. */
export function NotANumber({ text }: { readonly text: string | undefined }) {
  return (
    text && (
      <p role="alert" className="mlv-field__error">
        {t("boards.notNumber", { text })}
      </p>
    )
  );
}
