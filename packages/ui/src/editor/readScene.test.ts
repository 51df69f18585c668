/*
 * Checks how readScene treats content from elsewhere: small blemishes are mended, while anything
 * it does not know makes it refuse the whole text with null.
 */
import { EMPTY_DOCUMENT, type SceneContent, type SceneNode } from "@marlevo/core";
import { expect, test } from "vitest";
import { readScene } from "./readScene";

const blockWith = (...content: readonly SceneNode[]): SceneContent => ({
  type: "doc",
  content: [{ type: "paragraph", content }],
});
/**
 * The input has no such attributes; readScene fills them in.
 */
const attrs = { keepBlank: false, layoutStyle: null };

test("a text of other writers is read with its blemishes", () => {
  const marks = [{ type: "italic" }, { type: "bold" }, { type: "italic" }];
  // The empty text is dropped, and the second italic too. The marks come back as bold, then
  // italic, whatever their order was.
  expect(readScene(blockWith({ type: "text", text: "" }, { type: "text", text: "a", marks }))).toEqual({
    type: "doc",
    content: [{ type: "paragraph", attrs, content: [{ type: "text", text: "a", marks: marks.slice(0, 2).reverse() }] }],
  });
  expect(readScene({ type: "doc", content: [] })).toEqual(EMPTY_DOCUMENT);
});

// Each row has a single flaw, and the casts let through what the types would forbid.
test.each<[string, SceneContent]>([
  ["an unknown block", { type: "doc", content: [{ type: "table" }] }],
  ["an unknown inline node", blockWith({ type: "image" })],
  ["an unknown mark", blockWith({ type: "text", text: "a", marks: [{ type: "colour" }] })],
  ["a block inside a block", blockWith({ type: "paragraph" })],
  ["a text that is none", blockWith({ type: "text", text: 5 as never })],
  ["another root", { type: "paragraph" as never, content: [] }],
])("a text with %s is not opened", (_what, content) => expect(readScene(content)).toBeNull());
