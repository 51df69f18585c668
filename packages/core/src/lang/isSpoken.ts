/** Whether a character says what stands there: in a paragraph of dialogue each dash passes the word on. */
export function isSpoken(paragraph: string, at: number): boolean {
  return /^\s*[—–]/.test(paragraph) && (paragraph.slice(0, at).match(/[—–]/g)?.length ?? 0) % 2 === 1;
}
