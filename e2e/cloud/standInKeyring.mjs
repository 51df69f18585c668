// Preloaded into the application of a story: its computer has no desktop, and so no keyring to keep secrets in.
import { readFile, writeFile } from "node:fs/promises";
import { register } from "node:module";
import { homedir } from "node:os";
import { join } from "node:path";

const hooks = `
  export const resolve = (specifier, context, next) =>
    specifier === "@napi-rs/keyring" ? { url: ${JSON.stringify(import.meta.url)}, shortCircuit: true } : next(specifier, context);
`;
register(`data:text/javascript,${encodeURIComponent(hooks)}`);

const file = () => join(homedir(), "llavero");

export class AsyncEntry {
  getSecret = () => readFile(file()).catch(() => null);
  setSecret = (secret) => writeFile(file(), secret);
}
