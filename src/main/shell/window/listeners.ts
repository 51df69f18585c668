// biome-ignore lint/suspicious/noExplicitAny: a listener may take anything; `on` and `tell` check what.
type Listener = (...args: any[]) => unknown;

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
    tell: (event, ...args) =>
      [...(all.get(event) ?? [])].map((listener) => listener(...args) as ReturnType<Events[typeof event]>),
  };
}
