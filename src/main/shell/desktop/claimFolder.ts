import { once } from "node:events";
import { constants } from "node:fs";
import { type FileHandle, mkdir, open, rm, rmdir, stat } from "node:fs/promises";
import { createServer, connect as knockAt, type Socket } from "node:net";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { codeOf } from "@marlevo/core";

/** Lets the next start have the folder. */
type LetGo = () => void;

/**
 * The folder is claimed when this is the only application working in it. When another one is, it hears `onSecondStart`:
 * true sends the second start away and gives null here, false lets it wait until the first has let go.
 * The door is a socket in the folder itself, where no other user of the computer can stand in it.
 * `build` tells one version from the next: the one that is open stays on the screen, however new the second start is.
 */
export async function claimFolder(folder: string, build: string, onSecondStart: () => boolean): Promise<LetGo | null> {
  const handle = await open(folder, constants.O_DIRECTORY);
  for (;;) {
    const openBuild = await knock(doorIn(handle));
    if (openBuild === null) {
      const letGo = await alone(folder, () => openDoor(handle, build, onSecondStart));
      if (letGo) return letGo;
      continue;
    }
    if (openBuild !== build) {
      console.log(
        "Sigue abierta la versión anterior. Para usar la nueva, cierra la ventana y vuelve a escribir npm start.",
      );
    }
    await handle.close();
    return null;
  }
}

/** By its number: the name of a socket may have a hundred letters, and folders have more. */
function doorIn({ fd }: FileHandle): string {
  return `/proc/self/fd/${fd}/abierta`;
}

/** null: somebody else has opened it meanwhile. */
async function openDoor(handle: FileHandle, build: string, onSecondStart: () => boolean): Promise<LetGo | null> {
  if (await isAnswered(doorIn(handle))) return null;
  await rm(doorIn(handle), { force: true }); // a crash left it
  const waiting = new Set<Socket>();
  const door = createServer((visitor) => {
    visitor.on("error", () => {}); // It did not wait.
    if (onSecondStart()) return void visitor.end(build);
    waiting.add(visitor);
    visitor.write(WAIT);
  });
  await once(door.listen(doorIn(handle)), "listening");
  door.unref();
  return () => {
    door.close(() => void handle.close());
    for (const visitor of waiting) visitor.destroy();
  };
}

async function isAnswered(address: string): Promise<boolean> {
  const visitor = knockAt(address);
  try {
    await once(visitor, "connect");
    return true;
  } catch {
    return false;
  } finally {
    visitor.destroy();
  }
}

/** Two starts in the same moment would else take away each other's door. */
async function alone<T>(folder: string, task: () => Promise<T>): Promise<T> {
  const turn = join(folder, "abriendo");
  while (!(await mkdir(turn).then(() => true, isTaken))) {
    const { mtimeMs } = await stat(turn).catch(() => ({ mtimeMs: Date.now() }));
    if (Math.abs(Date.now() - mtimeMs) > LONGEST_TURN_MS)
      await rmdir(turn).catch(() => {}); // a crash left it
    else await wait(20);
  }
  try {
    return await task();
  } finally {
    await rmdir(turn).catch(() => {});
  }
}

const LONGEST_TURN_MS = 5000;

function isTaken(error: unknown): false {
  if (codeOf(error) !== "EEXIST") throw error;
  return false;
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
