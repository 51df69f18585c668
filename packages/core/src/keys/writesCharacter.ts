/** What a keyboard event tells about one press. */
export interface KeyPressLike {
  readonly key: string;
  readonly code: string;
  readonly ctrlKey: boolean;
  readonly metaKey: boolean;
  readonly altKey: boolean;
  getModifierState(modifier: string): boolean;
}

/**
 * A press that types something although it holds Ctrl or Alt, so it must never count as a shortcut.
 * AltGr writes € and @, and some systems report it as Ctrl with Alt;
 * Alt with digits of the keypad writes signs by their number, the dialogue dash among them.
 */
export function writesCharacter(press: KeyPressLike): boolean {
  return press.getModifierState("AltGraph") || (press.altKey && /^Numpad\d$/.test(press.code));
}
