/** Takes the keyboard, and tells whether it could. */
type Home = () => boolean;

let home: Home = () => false;

/** Names who takes the keyboard when whatever had it is gone. In this application that is the author's text. */
export function setKeyboardHome(takeKeyboard: Home): void {
  home = takeKeyboard;
}

export function sendKeyboardHome(): boolean {
  return home();
}
