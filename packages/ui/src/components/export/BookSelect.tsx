/*
 * Offers the whole manuscript as the first choice, followed by the given books in their order, and
 * hands label, value and change handler on to Select as they came.
 */
import type { BinderNode } from "@marlevo/core";
import { Select } from "@marlevo/kit";
import { t } from "../../i18n/t";

export interface BookSelectProps {
  readonly label: string;
  readonly books: readonly BinderNode[];
  /** The id of a book, or "" for the whole manuscript. */
  readonly value: string;
  readonly onChange: (id: string) => void;
}

export function BookSelect({ books, ...rest }: BookSelectProps) {
  const whole = { value: "", text: t("compile.all") };
  return <Select {...rest} options={[whole, ...books.map(({ id, title }) => ({ value: id, text: title }))]} />;
}
