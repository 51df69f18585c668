/*
 * Keeps no text of its own: the query comes from the project state and typing goes to the
 * controller. Enter opens the first result the same way a click in the list does.
 */
import { closeOnEscape, SearchField } from "@marlevo/kit";
import type { KeyboardEvent } from "react";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { openResult } from "./openResult";

/** Searches the whole project while the author types. */
export function SearchBox() {
  const controller = useController();
  const query = useProject((state) => state.search?.query ?? "");

  async function openFirst(): Promise<void> {
    const first = await controller.findFirst();
    if (first) openResult(controller, first);
  }

  function onKeyDown(event: KeyboardEvent): void {
    // An Enter pressed during composition confirms characters of an input method, so it must not
    // open a scene.
    if (event.key === "Enter" && !event.nativeEvent.isComposing) void openFirst();
    else if (query) closeOnEscape(controller.clearSearch)(event);
  }

  return (
    <SearchField
      strip
      label={t("binder.search")}
      value={query}
      onChange={controller.setSearchQuery}
      onKeyDown={onKeyDown}
    />
  );
}
