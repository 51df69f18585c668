import { createHash } from "node:crypto";
import { once } from "node:events";
import { createServer, connect as knockAt } from "node:net";

/**
 * Whether this is the only application working in the folder. When another one is, it hears `onSecondStart`.
 * The socket's name exists only as long as its process: a crash leaves nothing behind.
 */
export async function claimFolder(folder: string, onSecondStart: () => void): Promise<boolean> {
  const address = `\0marlevo-${createHash("sha256").update(folder).digest("hex")}`;
  const door = createServer((visitor) => {
    visitor.end();
    onSecondStart();
  });
  try {
    await once(door.listen(address), "listening");
    door.unref();
    return true;
  } catch {
    const visitor = knockAt(address);
    await once(visitor, "connect");
    visitor.destroy();
    return false;
  }
}
