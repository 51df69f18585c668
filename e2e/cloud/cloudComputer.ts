import { pathToFileURL } from "node:url";
import { settingsOf } from "./standInCloud";

/** The environment in which the application of a story finds the stand-in cloud, and a keyring to sign in with. */
export function cloudComputer(url: string): Readonly<Record<string, string>> {
  return { ...settingsOf(url), ...keyringComputer() };
}

/** One in which the application can keep a secret. */
export function keyringComputer(): Readonly<Record<string, string>> {
  const keyring = pathToFileURL(`${import.meta.dirname}/standInKeyring.mjs`);
  return { NODE_OPTIONS: `${process.env.NODE_OPTIONS ?? ""} --import=${keyring}`.trim() };
}
