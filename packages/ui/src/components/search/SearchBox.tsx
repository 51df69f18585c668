import { closeOnEscape, SearchField } from "@marlevo/kit";
import type { KeyboardEvent } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { openResult } from "./openResult";

/** Searches the whole project while the author types. */
export function SearchBox() {
  const controller = useController();
  const search = useProject((state) => state.search);

  function onKeyDown(event: KeyboardEvent): void {
    const [first] = search?.results ?? [];
    if (event.key === "Enter" && !event.nativeEvent.isComposing && first) openResult(controller, first);
    else if (search) closeOnEscape(controller.clearSearch)(event);
  }

  return (
    <SearchField
      strip
      label={t("binder.search")}
      value={search?.query ?? ""}
      onChange={controller.setSearchQuery}
      onKeyDown={onKeyDown}
    />
  );
}
