import type { ZoomAction } from "./zoomAction";

/**
 * What the shell's half in the page asks of the shell.
 * Neither the back end nor the page's own scripts ever see these channels.
 */
export interface ShellCalls {
  "shell:zoom": (action: ZoomAction) => void;
  /** The author has stopped resizing the window. */
  "shell:resized": () => Promise<void>;
}

/** What the shell tells its half in the page. */
// biome-ignore lint/suspicious/noEmptyInterface: each ability of the shell adds its own.
export interface ShellEvents {}

export const isShellChannel = (channel: string): channel is keyof ShellCalls => channel.startsWith("shell:");
