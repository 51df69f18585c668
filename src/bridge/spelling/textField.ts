export type TextField = HTMLInputElement | HTMLTextAreaElement;

/** A field for words, not for a number, an address or a password. */
export function isTextField(target: unknown): target is TextField {
  if (target instanceof HTMLTextAreaElement) return true;
  return target instanceof HTMLInputElement && /^(text|search)$/.test(target.type);
}
