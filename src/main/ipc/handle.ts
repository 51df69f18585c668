import type { CallChannel } from "../../shared/calls";
import type { Caller, ShellWindow } from "../shell/shell";
import { assertTrustedSender } from "./assertTrustedSender";
import type { Handlers } from "./handlers";
import { toResult } from "./toResult";

/** Answers every call of the window's page. A failure inside a handler travels as an answer; only a refusal fails the call. */
export function handle(window: ShellWindow, handlers: Handlers): void {
  window.on("call", async (caller, channel, args) => {
    assertTrustedSender(caller);
    if (!isCallChannel(channel, handlers)) throw new Error(`Llamada IPC desconocida: ${channel}`);
    const run = () => (handlers[channel] as AnyHandler)(args, caller);
    return channel === "app:get-info" ? run() : toResult(run);
  });
}

type AnyHandler = (args: readonly unknown[], caller: Caller) => unknown;

function isCallChannel(channel: string, handlers: Handlers): channel is CallChannel {
  return Object.hasOwn(handlers, channel);
}
