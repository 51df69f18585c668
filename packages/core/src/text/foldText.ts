/** Lower case without accents. Every comparison that ignores both goes through here. */
export function foldText(text: string): string {
  return text
    .normalize("NFD")
    .replace(/\p{M}+/gu, "")
    .toLowerCase();
}

/** The fold for finding places: each character stays where it is, so one that would change its length keeps its accent. */
export function foldPreservingLength(text: string): string {
  return text.replace(/[^\0-\x7f]/gu, foldCharacter).toLowerCase();
}

function foldCharacter(character: string): string {
  const folded = foldText(character);
  return folded.length === character.length ? folded : character.toLowerCase().slice(0, character.length);
}
