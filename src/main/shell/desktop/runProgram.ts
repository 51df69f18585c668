import { spawn } from "node:child_process";
import { homedir } from "node:os";
import { text } from "node:stream/consumers";
import { findProgram } from "./findProgram";

export interface Outcome {
  readonly exitCode: number | null;
  readonly output: string;
  readonly errors: string;
}

/** Runs a program of the desktop. Its arguments reach it as they are: no shell ever reads them. */
export async function runProgram(
  name: string,
  args: readonly string[],
  { aptPackage, signal }: { aptPackage: string; signal?: AbortSignal },
): Promise<Outcome> {
  const program = findProgram(name);
  if (!program) throw new Error(`Falta el programa «${name}». Instálalo con: sudo apt install ${aptPackage}`);
  // Where the system has no language set up, dialogs would refuse every accent in their arguments.
  const env = { ...process.env, CHARSET: "UTF-8" };
  // From our own folder dialogs would offer that one as a place for the author's files.
  const child = spawn(program, args, { stdio: ["ignore", "pipe", "pipe"], env, cwd: homedir() });
  signal?.addEventListener("abort", () => child.kill());
  const exitCode = new Promise<number | null>((resolve, reject) => child.once("close", resolve).once("error", reject));
  const [output, errors] = await Promise.all([text(child.stdout), text(child.stderr)]);
  return { exitCode: await exitCode, output, errors };
}
