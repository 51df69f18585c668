/*
 * Checks the order in which waiting messages leave for a slow browser. The pipe keeps back its
 * callback until the test calls it, so messages pile up behind the first one.
 */
import { PassThrough, Writable } from "node:stream";
import { expect, test } from "vitest";
import { connect } from "./session";

test("while the pipe is full everything waits, and pictures wait for all that is shorter", () => {
  const written: string[] = [];
  let takeNext = () => {};
  // With a mark of 1 each write fills the pipe, so every later message has to wait for a drain.
  const pipe = new Writable({
    highWaterMark: 1,
    write(chunk, _encoding, taken) {
      const { method, params } = JSON.parse(String(chunk).slice(0, -1));
      written.push(`${method} ${params?.body?.length ?? ""}`.trim());
      takeNext = taken;
    },
  });
  const { send } = connect(pipe, new PassThrough())();
  const load = (length: number) =>
    void send("Fetch.fulfillRequest", { requestId: "", responseCode: 200, body: "a".repeat(length) });

  load(5000);
  load(9000);
  load(300);
  load(7000);
  void send("Page.bringToFront");
  expect(written).toEqual(["Fetch.fulfillRequest 5000"]);
  return expect
    .poll(() => {
      // Taking one message drains the pipe, which lets the next one out.
      takeNext();
      return written.slice(1);
    })
    .toEqual([
      "Page.bringToFront",
      "Fetch.fulfillRequest 300",
      "Fetch.fulfillRequest 7000",
      "Fetch.fulfillRequest 9000",
    ]);
});
