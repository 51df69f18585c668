import { execFileSync } from "node:child_process";
import { mkdirSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** For tests that need a disk of their own: one to fill up, or one to cut the power of. */
export function mount(folder: string, ...options: readonly string[]): () => void {
  mkdirSync(folder, { recursive: true });
  execFileSync("mount", [...options, folder], { stdio: "pipe" });
  return () => execFileSync("umount", [folder], { stdio: "pipe" });
}

/** Mounting takes an administrator, and not even every one of them may. */
export function canMount(): boolean {
  const folder = mkdtempSync(join(tmpdir(), "marlevo-mount-"));
  try {
    mount(folder, "-t", "tmpfs", "tmpfs")();
    return true;
  } catch {
    return false;
  } finally {
    rmSync(folder, { recursive: true });
  }
}
