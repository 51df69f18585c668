/*
 * Turns two byte pipes into sessions that send commands and hear events. A command gets a number,
 * passes through the outbox and leaves its promise in a map; the answer with the same number
 * settles it. Messages without a number go to the listeners of their session and event. All
 * sessions of one connection share the numbers, the map and the outbox, and end together when the
 * connection does.
 */
import type { Readable, Writable } from "node:stream";
import type { ProtocolMapping } from "devtools-protocol/types/protocol-mapping";

type Commands = ProtocolMapping.Commands;
type Events = ProtocolMapping.Events;

/** A conversation with the browser itself or with one of its pages. */
export interface Session {
  send<M extends keyof Commands>(method: M, ...params: Commands[M]["paramsType"]): Promise<Commands[M]["returnType"]>;
  on<E extends keyof Events>(event: E, listener: (...params: Events[E]) => void): () => void;
}

export class BrowserGoneError extends Error {
  override readonly name = "BrowserGoneError";
  constructor() {
    super("La ventana ya no está abierta.");
  }
}

interface Message {
  readonly id?: number;
  readonly sessionId?: string;
  readonly method?: string;
  readonly params?: unknown;
  readonly result?: unknown;
  readonly error?: { readonly message: string };
}

interface Waiting {
  readonly method: string;
  resolve(result: unknown): void;
  reject(error: Error): void;
}

const BROWSER = "";

/** Speaks with a browser over two pipes: JSON messages, each ended by a zero byte. Gives the session of an id. */
export function connect(toBrowser: Writable, fromBrowser: Readable): (sessionId?: string) => Session {
  const waiting = new Map<number, Waiting>();
  const listeners = new Map<string, Set<(params: unknown) => void>>();
  const write = createOutbox(toBrowser);
  let lastId = 0;
  let isGone = false;

  function sessionOf(sessionId = BROWSER): Session {
    return {
      send(method, ...[params]) {
        // No answer can come any more, so a promise left in the map would never settle.
        if (isGone) return Promise.reject(new BrowserGoneError());
        const id = ++lastId;
        // A message to the browser itself carries no session id at all, rather than an empty one.
        const address = sessionId === BROWSER ? {} : { sessionId };
        write(`${JSON.stringify({ id, method, params, ...address })}\0`, method === "Fetch.fulfillRequest");
        return new Promise((resolve, reject) => waiting.set(id, { method, resolve, reject }));
      },
      on(event, listener) {
        const key = keyOf(sessionId, event);
        const heard = listeners.get(key) ?? new Set();
        listeners.set(key, heard.add(listener as (params: unknown) => void));
        return () => heard.delete(listener as (params: unknown) => void);
      },
    };
  }

  function receive(message: Message): void {
    if (message.id === undefined) {
      const heard = listeners.get(keyOf(message.sessionId ?? BROWSER, message.method ?? ""));
      // The copy fixes who hears this event: a listener added during the round waits for the next
      // one.
      for (const listener of [...(heard ?? [])]) listener(message.params);
      return;
    }
    // An answer whose number nobody waits for is dropped without an error.
    const asked = waiting.get(message.id);
    waiting.delete(message.id);
    if (message.error) asked?.reject(new Error(`${asked.method}: ${message.error.message}`));
    else asked?.resolve(message.result);
  }

  // May run twice, for an error and then the close; the second time the map is already empty.
  function end(): void {
    isGone = true;
    for (const asked of waiting.values()) asked.reject(new BrowserGoneError());
    waiting.clear();
  }

  readMessages(fromBrowser, receive);
  fromBrowser.on("close", end);
  for (const pipe of [toBrowser, fromBrowser]) pipe.on("error", end);
  return sessionOf;
}

const keyOf = (sessionId: string, event: string) => `${sessionId} ${event}`;

/**
 * Nothing is written while the pipe is full. What the page loads may come in any order, so it waits for everything else, and
 * the shortest goes first: a save passes ahead of a scene, and a scene ahead of pictures.
 */
function createOutbox(pipe: Writable): (message: string, isLoaded: boolean) => void {
  const messages: string[] = [];
  const loads: string[] = [];
  let isFull = false;

  function flush(): void {
    while (!isFull) {
      const next = messages.shift() ?? loads.shift();
      if (next === undefined) return;
      // When write returns false the stream has still taken this message, so it must not be sent
      // again; only the next one waits for the drain.
      isFull = !pipe.write(next);
    }
  }
  pipe.on("drain", () => {
    isFull = false;
    flush();
  });
  return (message, isLoaded) => {
    // Loads stay sorted by length, equal ones in order of arrival. With 300 and 9000 waiting, 7000
    // finds the last one not longer at 0 and goes in at 1; if none is, -1 + 1 puts it first.
    if (!isLoaded) messages.push(message);
    else loads.splice(loads.findLastIndex((other) => other.length <= message.length) + 1, 0, message);
    flush();
  };
}

function readMessages(pipe: Readable, receive: (message: Message) => void): void {
  let begun: Buffer[] = [];
  // Chunks end anywhere. From "ab\0cd" the message "ab" is received and "cd" kept, until "e\0"
  // completes "cde". The bytes are joined before decoding, so a letter cut in two comes out whole.
  pipe.on("data", (chunk: Buffer) => {
    let start = 0;
    for (let end = chunk.indexOf(0); end !== -1; end = chunk.indexOf(0, start)) {
      begun.push(chunk.subarray(start, end));
      receive(JSON.parse(Buffer.concat(begun).toString()));
      begun = [];
      start = end + 1;
    }
    if (start < chunk.length) begun.push(chunk.subarray(start));
  });
}
