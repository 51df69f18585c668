import { APP_URL } from "../shared/appUrl";
import type { Caller, ShellWindow, WindowEvents } from "./shell/shell";

/** A window for tests: `raise` plays what the desktop or the page would do, `sent` holds what the page was told. */
export function fakeWindow() {
  const listeners = new Map<string, Set<(...args: never[]) => unknown>>();
  const sent: string[] = [];
  const page: Caller = { frameUrl: APP_URL, send: (channel) => void sent.push(channel) };
  const window = {
    isAlive: true,
    isDestroyed: false,
    send: page.send,
    on(event: string, listener: (...args: never[]) => unknown) {
      const all = listeners.get(event) ?? new Set();
      listeners.set(event, all.add(listener));
      return () => void all.delete(listener);
    },
    async destroy() {
      window.isDestroyed = true;
    },
  };

  function raise<K extends keyof WindowEvents>(event: K, ...args: Parameters<WindowEvents[K]>) {
    const answers = [...(listeners.get(event) ?? [])].map((listener) => listener(...(args as never[])));
    return answers[0] as ReturnType<WindowEvents[K]>;
  }
  return { window: window as typeof window & ShellWindow, page, sent, raise };
}
