import { writesCharacter } from "@marlevo/core";

/**
 * The letter of a press that holds Alt with Ctrl or Cmd. It is the one the key writes, or where it writes none,
 * as on a Greek keyboard, the one that stands there elsewhere.
 */
export function shortcutLetter(press: KeyboardEvent): string | undefined {
  if (!press.altKey || !(press.ctrlKey || press.metaKey) || writesCharacter(press)) return undefined;
  const letter = /^[a-z]$/i.test(press.key) ? press.key : /^Key(.)$/.exec(press.code)?.[1];
  return letter?.toLowerCase();
}
