import type { CallChannel, Calls } from "../../shared/calls";
import type { Caller } from "../shell/shell";

/** Answers one call. Whatever comes from the page is unknown until the handler has checked it. */
export type Handler<C extends CallChannel> = (
  args: Unchecked<Parameters<Calls[C]>>,
  caller: Caller,
) => ReturnType<Calls[C]> | Promise<ReturnType<Calls[C]>>;

/** One handler for each of the channels; one that is missing stops the build. */
export type Handlers<C extends CallChannel = CallChannel> = { readonly [K in C]: Handler<K> };

/** The handlers of whole families: FamilyHandlers<"notes" | "boards">. */
export type FamilyHandlers<F extends Family> = Handlers<Extract<CallChannel, `${F}:${string}`>>;

export type Family = CallChannel extends infer C ? (C extends `${infer F}:${string}` ? F : never) : never;

type Unchecked<Args extends readonly unknown[]> = { readonly [I in keyof Args]-?: unknown };
