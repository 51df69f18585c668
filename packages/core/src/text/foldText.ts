/** Lower case without accents. Every comparison that ignores both goes through here. «ñ» is a letter of its own, and stays. */
export function foldText(text: string): string {
  const folded = text
    .normalize("NFD")
    .replace(/(?![\0-\u02ff])(?!(?<=n)\u0303)\p{M}+/giu, "") // the first lookahead passes the many plain letters in half the time
    .toLowerCase();
  return folded.includes("\u0303") ? folded.normalize("NFC") : folded;
}

/** The fold for finding places: each character stays where it is, so one that would change its length keeps its accent. */
export function foldPreservingLength(text: string): string {
  return text.replace(/[^\0-\x7f]/gu, foldCharacter).toLowerCase();
}

function foldCharacter(character: string): string {
  const known = foldedCharacters.get(character);
  if (known !== undefined) return known;
  const text = foldText(character);
  const folded = text.length === character.length ? text : character.toLowerCase().slice(0, character.length);
  foldedCharacters.set(character, folded);
  return folded;
}

/** A book uses few characters beyond the plain letters, each of them thousands of times. */
const foldedCharacters = new Map<string, string>();
