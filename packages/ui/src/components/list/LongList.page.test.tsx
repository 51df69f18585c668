/*
 * Checks in a real browser that `LongList` draws few rows, places them without overlap and still
 * lets Tab reach them all. Real layout is needed, because the list measures its rows and its
 * distance from the scroller's top. The rows are given heights other than the estimate on purpose.
 */
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { LongList } from "./LongList";

const ITEMS = Array.from({ length: 1000 }, (_, i) => ({ id: `${i + 1}` }));

/**
 * Odd rows hold an input 30 px high and even ones 70 px, against an estimate of 40, and a
 * paragraph above pushes the list down, so neither the estimate nor a zero offset would place rows
 * rightly.
 */
function showList() {
  show(
    <>
      <div data-testid="scroller" style={{ height: 400, width: 600, overflow: "auto" }}>
        <p style={{ height: 300 }}>Encima</p>
        <LongList items={ITEMS} rowHeightPx={40}>
          {({ id }) => <input aria-label={id} style={{ height: Number(id) % 2 ? 30 : 70 }} />}
        </LongList>
      </div>
      <button type="button">Debajo</button>
    </>,
  );
  return page.getByTestId("scroller").element();
}

const row = (number: number) => page.getByRole("textbox", { name: `${number}`, exact: true });
const drawn = () => document.querySelectorAll("li").length;

test("of a long list only the rows near the view are drawn, each below the one before", async () => {
  const scroller = showList();
  expect(drawn()).toBeLessThan(50);
  scroller.scrollTop = 20_000;
  // The point lies about 19,900 px into the list: near row 498 at the estimated 40 px, near row
  // 398 at a true average of 50. Rows 300 to 499 are therefore accepted.
  await expect.poll(() => document.elementFromPoint(50, 200)?.ariaLabel).toMatch(/^[34]\d\d$/);
  const boxes = [...document.querySelectorAll("li")].map((item) => item.getBoundingClientRect());
  // The first and last rows are held on the page far from the view, so the gaps next to them are
  // left out. Within the slice, `boxes[i + 1]` is the row just above.
  expect(boxes.slice(2, -1).every(({ top }, i) => Math.abs(top - (boxes[i + 1]?.bottom ?? 0)) < 1)).toBe(true);
  expect(drawn()).toBeLessThan(50);
});

test("Tab goes through all rows from either end, and what is being written stays when it is scrolled away", async () => {
  const scroller = showList();
  await page.getByRole("button", { name: "Debajo" }).click();
  await userEvent.tab({ shift: true });
  await expect.element(row(1000)).toHaveFocus();
  // Each step works only if the row before the focused one is already on the page.
  for (const number of [999, 998, 997]) {
    await userEvent.tab({ shift: true });
    await expect.element(row(number)).toHaveFocus();
  }
  await userEvent.keyboard("Un ");
  scroller.scrollTop = 0;
  // Waits until the top is drawn, so that the rest is typed while row 997 is out of sight.
  await expect.element(row(5)).toBeInTheDocument();
  await userEvent.keyboard("faro");
  await expect.element(row(997)).toHaveValue("Un faro");
  await userEvent.tab();
  await expect.element(row(998)).toHaveFocus();
});

test("in a grid no row lies over the one above, whichever of its items is the highest", async () => {
  const draw = (items: typeof ITEMS) => (
    <div style={{ height: 400, width: 600, overflow: "auto" }}>
      <style>{".three { display: grid; grid-template-columns: repeat(3, 1fr) }"}</style>
      <LongList className="three" items={items} rowHeightPx={40}>
        {({ id }) => <div style={{ height: 20 + (Number(id) % 7) * 10 }}>{id}</div>}
      </LongList>
    </div>
  );
  const root = show(draw(ITEMS));
  const gaps = () => {
    const boxes = [...document.querySelectorAll("li")].map((item) => item.getBoundingClientRect());
    // Places 3, 6, 9 and 12 start the second to fifth rows of three; each must begin where the
    // highest item above it ends.
    return [3, 6, 9, 12].map((place) => {
      const above = boxes.slice(place - 3, place).map(({ bottom }) => bottom);
      return (boxes[place]?.top ?? 0) - Math.max(...above);
    });
  };
  await expect.poll(gaps).toEqual([0, 0, 0, 0]);
  // Without item 2 every later item moves up one place. The first row then holds 1, 3 and 4
  // instead of 1, 2 and 3, and its height grows from 50 to 60 px though no item changed size.
  root.render(draw(ITEMS.filter(({ id }) => id !== "2")));
  await expect.poll(gaps).toEqual([0, 0, 0, 0]);
});
