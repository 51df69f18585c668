import { createHash } from "node:crypto";
import { once } from "node:events";
import { createServer, connect as knockAt } from "node:net";
import { codeOf } from "@marlevo/core";

/**
 * Whether this is the only application working in the folder. When another one is, it hears `onSecondStart`:
 * true sends the second start away, false lets it wait until the first has ended.
 * The socket's name exists only as long as its process: a crash leaves nothing behind.
 */
export async function claimFolder(folder: string, onSecondStart: () => boolean): Promise<boolean> {
  const address = `\0marlevo-${createHash("sha256").update(folder).digest("hex")}`;
  while (!(await openDoor(address, onSecondStart))) {
    if (await isSentAway(address)) return false;
  }
  return true;
}

/** False: somebody else stands behind that door. */
async function openDoor(address: string, onSecondStart: () => boolean): Promise<boolean> {
  const door = createServer((visitor) => {
    visitor.on("error", () => {}); // It did not wait.
    if (onSecondStart()) visitor.end();
    else visitor.write(WAIT);
  });
  try {
    await once(door.listen(address), "listening");
  } catch (error) {
    if (codeOf(error) === "EADDRINUSE") return false;
    throw error;
  }
  door.unref();
  return true;
}

/** False: whoever was there has ended. */
async function isSentAway(address: string): Promise<boolean> {
  let hasToWait = false;
  try {
    for await (const _wait of knockAt(address)) {
      hasToWait = true;
      console.log("La aplicación todavía se está cerrando. Se abrirá en cuanto termine.");
    }
  } catch {
    return false;
  }
  return !hasToWait;
}

const WAIT = "wait";
