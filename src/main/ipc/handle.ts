import type { CallChannel } from "../../shared/calls";
import type { Caller, ShellWindow } from "../shell/shell";
import { assertTrustedSender } from "./assertTrustedSender";
import type { Handlers } from "./handlers";
import { toResult } from "./toResult";

/** Whether the page is at work: how many of its calls wait for an answer, and when the last one came or was answered. */
export interface CallActivity {
  readonly underWay: number;
  readonly lastAt: number;
}

/** Answers every call of the window's page. What fails inside a handler travels as an answer; only a refusal fails the call. */
export function handle(window: ShellWindow, handlers: Handlers): CallActivity {
  const activity = { underWay: 0, lastAt: 0 };
  const move = (change: 1 | -1) => {
    activity.underWay += change;
    activity.lastAt = Date.now();
  };

  window.on("call", async (caller, channel, args) => {
    assertTrustedSender(caller);
    if (!isCallChannel(channel, handlers)) throw new Error(`Llamada IPC desconocida: ${channel}`);
    const run = () => (handlers[channel] as AnyHandler)(args, caller);
    move(1);
    try {
      return channel === "app:get-info" ? run() : await toResult(run);
    } finally {
      move(-1);
    }
  });
  return activity;
}

type AnyHandler = (args: readonly unknown[], caller: Caller) => unknown;

function isCallChannel(channel: string, handlers: Handlers): channel is CallChannel {
  return Object.hasOwn(handlers, channel);
}
