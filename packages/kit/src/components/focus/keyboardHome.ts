/** Takes the keyboard, and tells whether it could. */
type Home = () => boolean;

let home: Home = () => false;

/** Names who takes the keyboard when whatever had it is gone. In this application that is the author's text. */
export function setKeyboardHome(takeKeyboard: Home): void {
  home = takeKeyboard;
}

/** A `ref` for what comes in the place of something that had the keyboard: it takes it when nothing in sight has but the dialog around it. */
export function takeFreeKeyboard(element: HTMLElement | null): void {
  const now = document.activeElement;
  const isFree =
    now === document.body || !now?.checkVisibility() || (now?.ariaModal === "true" && now.contains(element));
  if (isFree) element?.focus({ preventScroll: true });
}

export function sendKeyboardHome(): boolean {
  return home();
}
