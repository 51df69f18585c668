type Listener = (...args: never[]) => unknown;

export interface Listeners<Events extends Record<keyof Events, Listener>> {
  on<K extends keyof Events>(event: K, listener: Events[K]): () => void;
  /** Gives what each listener answers. */
  tell<K extends keyof Events>(event: K, ...args: Parameters<Events[K]>): ReturnType<Events[K]>[];
}

export function createListeners<Events extends Record<keyof Events, Listener>>(): Listeners<Events> {
  const all = new Map<keyof Events, Set<Listener>>();
  return {
    on(event, listener) {
      const heard = all.get(event) ?? new Set();
      all.set(event, heard.add(listener));
      return () => void heard.delete(listener);
    },
    tell: <K extends keyof Events>(event: K, ...args: Parameters<Events[K]>) =>
      [...(all.get(event) ?? [])].map((listener) => listener(...(args as never[])) as ReturnType<Events[K]>),
  };
}
