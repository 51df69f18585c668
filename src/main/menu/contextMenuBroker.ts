import type { ContextMenuItem, ContextMenuRequest } from "@marlevo/core";
import { sanitizeItems } from "./contextMenu";

/** The page draws the menu too, so nothing is won by giving up sooner on a busy computer. */
const PAGE_ANSWERS_WITHIN_MS = 5000;

export interface ContextMenuPorts {
  sendRequest(request: ContextMenuRequest): void;
  sendAction(requestId: string, id: string): void;
}

export interface AppItems {
  readonly requestId: string;
  readonly items: readonly ContextMenuItem[];
}

/** Asks the page for its menu items and never waits long for them. */
export class ContextMenuBroker {
  #requests = 0;
  readonly #waiting = new Map<string, (items: readonly ContextMenuItem[]) => void>();

  constructor(private readonly ports: ContextMenuPorts) {}

  askAppItems(request: Omit<ContextMenuRequest, "requestId">, timeoutMs = PAGE_ANSWERS_WITHIN_MS): Promise<AppItems> {
    this.#requests += 1;
    const requestId = `menu-${this.#requests}`;
    return new Promise((resolve) => {
      const finish = (items: readonly ContextMenuItem[]) => {
        clearTimeout(timer);
        this.#waiting.delete(requestId);
        resolve({ requestId, items });
      };
      const timer = setTimeout(finish, timeoutMs, []);
      this.#waiting.set(requestId, finish);
      this.ports.sendRequest({ ...request, requestId });
    });
  }

  /** An answer that nobody waits for any more is ignored. */
  handleReply(requestId: unknown, items: unknown): void {
    if (typeof requestId === "string") this.#waiting.get(requestId)?.(sanitizeItems(items));
  }

  runApp(requestId: string, id: string): void {
    this.ports.sendAction(requestId, id);
  }
}
