import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { homedir } from "node:os";
import { dirname, join } from "node:path";

export interface MenuEntry {
  readonly name: string;
  readonly iconPath: string;
  /** The program and what it is given. */
  readonly command: readonly string[];
  /** What the window calls itself, so that the desktop shows it with this name and icon. */
  readonly windowName: string;
}

/**
 * Leaves one entry in the desktop's menu, which follows the application's folder when that was moved.
 * `copyFile` keeps what was written: an entry that is gone was taken away by the author, and stays away.
 */
export function leaveMenuEntry(entry: MenuEntry, copyFile: string): void {
  const file = join(process.env.XDG_DATA_HOME || join(homedir(), ".local/share"), "applications/marlevo.desktop");
  const text = textOf(entry);
  const [present, copy] = [readText(file), readText(copyFile)];
  if (present === text || (present === null && copy !== null)) return;
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, text);
  writeFileSync(copyFile, text);
}

function textOf({ name, iconPath, command, windowName }: MenuEntry): string {
  return `[Desktop Entry]
Type=Application
Name=${name}
Exec=${escaped(command.map(quoted).join(" "))}
Icon=${escaped(iconPath)}
StartupWMClass=${windowName}
Categories=Office;WordProcessor;
`;
}

function quoted(argument: string): string {
  return `"${argument.replace(/["`$\\]/g, "\\$&").replaceAll("%", "%%")}"`;
}

function escaped(value: string): string {
  return value.replaceAll("\\", "\\\\");
}

function readText(file: string): string | null {
  try {
    return readFileSync(file, "utf8");
  } catch {
    return null;
  }
}
