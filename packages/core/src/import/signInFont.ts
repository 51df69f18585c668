import { codePoint } from "dingbat-to-unicode";

/** What a font of mere signs shows for a number; undefined for an ordinary font, and for a sign that no alphabet has. */
export function signInFont(font: string, code: number): string | undefined {
  return codePoint(font, isPrivate(code) ? code - PRIVATE : code)?.string;
}

/** Such fonts also have their signs here, where no alphabet is. */
export function isPrivate(code: number): boolean {
  return code >= PRIVATE && code <= PRIVATE + 0xff;
}

const PRIVATE = 0xf000;
