import { expect, test } from "vitest";
import { nearSearch } from "./nearSearch";

test("whatever is in a list is found from wherever the last search ended, with a look at what lies between alone", () => {
  const search = nearSearch();
  const list = Array.from({ length: 1000 }, (_, index) => index);
  let looks = 0;
  const find = (sought: number, items = list) => search(items, (item) => ++looks > 0 && item === sought);
  expect([999, 0, 500, -1, 501, 499].map((sought) => find(sought))).toEqual([999, 0, 500, -1, 501, 499]);
  looks = 0;
  expect(find(503)).toBe(503);
  expect(looks).toBeLessThan(12);
  expect([find(2, list.slice(0, 3)), find(0, []), find(0)]).toEqual([2, -1, 0]);
});
