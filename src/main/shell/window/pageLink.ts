import { randomUUID } from "node:crypto";
import type { EventChannel, Events } from "../../../shared/events";
import { pack, unpack, write } from "../../../shared/parcel";
import { isShellChannel, type ShellCalls, type ShellEvents } from "../../../shared/shellCalls";
import { BINDING, type FromPage, PIECE, type ToPage } from "../../../shared/wire";
import type { FindResource } from "../chromium/appOrigin";
import type { Session } from "../chromium/session";
import type { Caller } from "../shell";

export interface PageLink {
  send<E extends EventChannel>(channel: E, payload: Events[E]): void;
  tell<E extends keyof ShellEvents>(channel: E, payload: ShellEvents[E]): void;
  /** Answers what the shell's half in the page asks. */
  answer<C extends keyof ShellCalls>(channel: C, run: ShellCalls[C]): void;
  /** Gives the large answers that the page comes to fetch. */
  readonly findParcel: FindResource;
}

export interface PageListener {
  call(caller: Caller, channel: string, args: readonly unknown[]): Promise<unknown>;
  notice(caller: Caller, channel: string, payload: unknown): void;
  consoleMessage(text: string): void;
}

/** One loaded page. After a reload the next one takes its place, and answers to the old one reach nobody. */
interface OpenPage {
  readonly contextId: number;
  /** The page's function that takes what we say. */
  receiver?: Promise<string>;
  readonly pieces: Buffer[];
}

/** From here on fetching an answer is faster than handing it over as an argument. */
const LONGEST_ANSWER = 100_000;
/** The browser takes no message above some 100 MB, and this one travels as Base64. */
const PIECE_BYTES = 16_000_000;

/** The back end's end of the link to the page; the bridge holds the other. */
export async function linkPage(session: Session, bridgeScript: string, listener: PageListener): Promise<PageLink> {
  const answers = new Map<string, (...args: never[]) => unknown>();
  const parcels = new Map<string, Uint8Array>();
  let frame = { id: "", url: "" };
  let page: OpenPage | undefined;

  session.on("Page.frameNavigated", ({ frame: { id, parentId, url } }) => {
    if (!parentId) frame = { id, url };
  });
  session.on("Page.navigatedWithinDocument", ({ frameId, url }) => {
    if (frameId === frame.id) frame = { id: frameId, url };
  });
  session.on("Runtime.executionContextsCleared", () => {
    page = undefined;
    parcels.clear();
  });
  session.on("Runtime.executionContextCreated", ({ context }) => {
    const { isDefault, frameId } = context.auxData ?? {};
    if (isDefault && frameId === frame.id) page = { contextId: context.id, pieces: [] };
  });
  session.on("Runtime.consoleAPICalled", ({ executionContextId, args }) => {
    const [first] = args;
    // The bridge runs before every other script, so the first function logged is its own.
    if (executionContextId === page?.contextId && !page.receiver && first?.objectId) {
      page.receiver = keep(session, first.objectId);
      page.receiver.catch(() => {}); // That page may go before anyone speaks to it.
    } else listener.consoleMessage(args.map((arg) => String(arg.value ?? arg.description ?? "")).join(" "));
  });
  session.on("Runtime.bindingCalled", ({ name, payload, executionContextId }) => {
    // Frames inside the page have no voice.
    if (name !== BINDING || !page || executionContextId !== page.contextId) return;
    if (!payload.startsWith(PIECE)) return hear(page, JSON.parse(payload));
    if (payload !== PIECE) page.pieces.push(Buffer.from(payload.slice(PIECE.length), "base64"));
    else hear(page, unpack(Buffer.concat(page.pieces.splice(0))) as FromPage);
  });

  function hear(from: OpenPage, message: FromPage): void {
    const caller: Caller = { frameUrl: frame.url, send: (channel, payload) => tell(from, channel, payload) };
    if (message.type === "notice") listener.notice(caller, message.channel, message.payload);
    else void answerCall(from, caller, message);
  }

  async function answerCall(from: OpenPage, caller: Caller, { id, channel, args }: FromPage & { type: "call" }) {
    try {
      const run = answers.get(channel);
      const value = await (isShellChannel(channel)
        ? run?.(...(args as never[]))
        : listener.call(caller, channel, args));
      const { json, arrays } = write(value ?? null);
      if (arrays.length === 0 && json.length <= LONGEST_ANSWER) {
        say(from, `{"type":"answer","id":${id},"value":${json}}`);
      } else say(from, { type: "parcel", id, pieces: keepParcel(pack({ json, arrays })) });
    } catch (error) {
      say(from, { type: "failure", id, message: error instanceof Error ? error.message : String(error) });
    }
  }

  function keepParcel(parcel: Uint8Array): string[] {
    return Array.from({ length: Math.ceil(parcel.length / PIECE_BYTES) }, (_, i) => {
      const path = `/${randomUUID()}`;
      parcels.set(path, parcel.subarray(i * PIECE_BYTES, (i + 1) * PIECE_BYTES));
      return path;
    });
  }

  function tell(to: OpenPage | undefined, channel: string, payload: unknown): void {
    if (to) say(to, { type: "event", channel, payload });
  }

  function say(to: OpenPage, message: ToPage | string): void {
    const text = typeof message === "string" ? message : JSON.stringify(message);
    to.receiver
      ?.then((objectId) =>
        session.send("Runtime.callFunctionOn", {
          objectId,
          functionDeclaration: 'function (text) { "use strict"; this(text); }',
          arguments: [{ value: text }],
        }),
      )
      .catch(() => {}); // That page is gone.
  }

  await Promise.all([
    session.send("Page.enable"),
    session.send("Runtime.enable"),
    session.send("Runtime.addBinding", { name: BINDING }),
    // Strict functions can't be reached through a stack trace or a caller.
    session.send("Page.addScriptToEvaluateOnNewDocument", { source: `"use strict";${bridgeScript}` }),
  ]);

  return {
    send: (channel, payload) => tell(page, channel, payload),
    tell: (channel, payload) => tell(page, channel, payload),
    answer: (channel, run) => void answers.set(channel, run),
    async findParcel(path) {
      const bytes = parcels.get(path);
      parcels.delete(path);
      return bytes ? { mime: "application/octet-stream", bytes } : null;
    },
  };
}

/** A page that empties its console would let go of everything logged there; this hold is our own. */
async function keep(session: Session, objectId: string): Promise<string> {
  const { result } = await session.send("Runtime.callFunctionOn", {
    objectId,
    functionDeclaration: "function () { return this; }",
    objectGroup: "bridge",
  });
  return result.objectId ?? "";
}
