/*
 * Carries calls, notices and events between the page and the back end as text. A call gets a
 * number and waits in a map until a reply with the same number settles it; a notice expects no
 * reply, and an event goes to the listeners of its channel. Messages that are long or hold arrays
 * leave as a parcel in pieces, and large answers are fetched in pieces and joined.
 */
import type { CallChannel } from "../shared/calls";
import type { EventChannel, Events, NoticeChannel, Notices } from "../shared/events";
import { joinBytes, pack, unpack, write } from "../shared/parcel";
import type { ShellCalls, ShellEvents } from "../shared/shellCalls";
import { type FromPage, LONGEST_MESSAGE, PIECE, type ToPage } from "../shared/wire";

/** The page's only way out. */
export interface Link {
  call(channel: CallChannel, args: readonly unknown[]): Promise<unknown>;
  ask<C extends keyof ShellCalls>(
    channel: C,
    ...args: Parameters<ShellCalls[C]>
  ): Promise<Awaited<ReturnType<ShellCalls[C]>>>;
  notify<N extends NoticeChannel>(channel: N, payload: Notices[N]): void;
  /** Each listener is attached once more, even the same one, and goes alone. */
  on<E extends EventChannel>(channel: E, listener: (payload: Events[E]) => void): () => void;
  on<E extends keyof ShellEvents>(channel: E, listener: (payload: ShellEvents[E]) => void): () => void;
}

interface Waiting {
  resolve(value: unknown): void;
  reject(error: unknown): void;
}

/** `sendText` is the way out; `receive` is called with what comes in. */
export function openLink(sendText: (text: string) => void): { link: Link; receive: (text: string) => void } {
  const waiting = new Map<number, Waiting>();
  const listeners = new Map<string, Set<{ hear(payload: never): void }>>();
  let lastId = 0;

  function call(channel: string, args: readonly unknown[]): Promise<unknown> {
    return new Promise((resolve, reject) => {
      const id = ++lastId;
      // Sent before it is kept: if writing the message throws, the promise is rejected and no
      // entry stays behind in waiting.
      send({ type: "call", id, channel, args });
      waiting.set(id, { resolve, reject });
    });
  }

  function send(message: FromPage): void {
    const written = write(message);
    if (written.arrays.length === 0 && written.json.length <= LONGEST_MESSAGE) {
      sendText(written.json);
      return;
    }
    const parcel = pack(written);
    // A parcel two and a half times LONGEST_MESSAGE leaves as three pieces. They go out without a
    // pause, so no other message gets in between.
    for (let at = 0; at < parcel.length; at += LONGEST_MESSAGE) {
      sendText(PIECE + parcel.subarray(at, at + LONGEST_MESSAGE).toBase64());
    }
    // A bare PIECE closes the parcel. The loop sends no empty piece, so the two can't be confused.
    sendText(PIECE);
  }

  function receive(text: string): void {
    const message: ToPage = JSON.parse(text);
    if (message.type === "event") {
      tell(message.channel, message.payload);
      return;
    }
    const asked = waiting.get(message.id);
    // A number is good for one reply; a second or unknown one finds nobody and is dropped.
    waiting.delete(message.id);
    // A failure brings only its text, put into a new Error. For a parcel the call follows the
    // promise of the fetch, so a piece that fails to load rejects it too.
    if (message.type === "answer") asked?.resolve(message.value);
    else if (message.type === "failure") asked?.reject(new Error(message.message));
    else asked?.resolve(fetchParcel(message.pieces));
  }

  function tell(channel: string, payload: unknown): void {
    // A copy, so listeners that come or go during the event don't change this round. The catch
    // sees only what is thrown at once, not the later rejection of an async listener.
    for (const { hear } of [...(listeners.get(channel) ?? [])]) {
      try {
        hear(payload as never);
      } catch (error) {
        reportError(error); // One listener's mistake must not keep the event from the others.
      }
    }
  }

  const link: Link = {
    call,
    ask: (channel, ...args) => call(channel, args) as Promise<never>,
    notify: (channel, payload) => send({ type: "notice", channel, payload }),
    on(channel: string, hear: (payload: never) => void) {
      const heard = listeners.get(channel) ?? new Set();
      // A new object each time lets the set hold the same function twice and remove just one of
      // them.
      const listener = { hear };
      listeners.set(channel, heard.add(listener));
      return () => void heard.delete(listener);
    },
  };
  return { link, receive };
}

async function fetchParcel(pieces: readonly string[]): Promise<unknown> {
  // Not as blobs: the browser lays large ones on the disk, and gives none when that is nearly full.
  const parts = await Promise.all(
    pieces.map(async (piece) => new Uint8Array(await (await fetch(piece)).arrayBuffer())),
  );
  return unpack(joinBytes(parts));
}
