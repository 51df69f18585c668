import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";

const packages = join(import.meta.dirname, "../../..");

/** It would count for the paragraphs of the manuscript too: at each Enter the engine looks at all that follow. */
test("no rule is about a paragraph for what stands before it", () => {
  const sheets = readdirSync(packages, { recursive: true, encoding: "utf8" }).filter((file) => file.endsWith(".css"));
  expect(sheets).toContain("ui/src/editor/manuscript.css");
  expect(sheets.filter((file) => /[+~] *p\b/.test(readFileSync(join(packages, file), "utf8")))).toEqual([]);
});
