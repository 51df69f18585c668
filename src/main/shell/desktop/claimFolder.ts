import { createHash } from "node:crypto";
import { once } from "node:events";
import { createServer, connect as knockAt, type Socket } from "node:net";
import { codeOf } from "@marlevo/core";

/** Lets the next start have the folder. */
type LetGo = () => void;

/**
 * The folder is claimed when this is the only application working in it. When another one is, it hears `onSecondStart`:
 * true sends the second start away and gives null here, false lets it wait until the first has let go.
 * The socket's name exists only as long as its process: a crash leaves nothing behind.
 * `build` tells one version from the next: the one that is open stays on the screen, however new the second start is.
 */
export async function claimFolder(folder: string, build: string, onSecondStart: () => boolean): Promise<LetGo | null> {
  const address = `\0marlevo-${createHash("sha256").update(folder).digest("hex")}`;
  for (;;) {
    const letGo = await openDoor(address, build, onSecondStart);
    if (letGo) return letGo;
    const openBuild = await knock(address);
    if (openBuild === null) continue;
    if (openBuild !== build) {
      console.log(
        "Sigue abierta la versión anterior. Para usar la nueva, cierra la ventana y vuelve a escribir npm start.",
      );
    }
    return null;
  }
}

/** null: somebody else stands behind that door. */
async function openDoor(address: string, build: string, onSecondStart: () => boolean): Promise<LetGo | null> {
  const waiting = new Set<Socket>();
  const door = createServer((visitor) => {
    visitor.on("error", () => {}); // It did not wait.
    if (onSecondStart()) return void visitor.end(build);
    waiting.add(visitor);
    visitor.write(WAIT);
  });
  try {
    await once(door.listen(address), "listening");
  } catch (error) {
    if (codeOf(error) === "EADDRINUSE") return null;
    throw error;
  }
  door.unref();
  return () => {
    door.close();
    for (const visitor of waiting) visitor.destroy();
  };
}

/** The build that is open and stays so. null: whoever was there has ended. */
async function knock(address: string): Promise<string | null> {
  let answer = "";
  try {
    for await (const words of knockAt(address).setEncoding("utf8")) {
      answer += words;
      if (answer === WAIT) console.log("La aplicación todavía se está cerrando. Se abrirá en cuanto termine.");
    }
  } catch {
    return null;
  }
  return answer === WAIT ? null : answer;
}

const WAIT = "wait";
