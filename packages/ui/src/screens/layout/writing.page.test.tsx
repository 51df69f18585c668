import { findRoot } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { Novel } from "../../host/novel";
import { openNovel } from "../../state/openNovel";
import { ProjectContext } from "../../state/useProject";
import { LayoutScreen } from "./LayoutScreen";

const LONG =
  "Los molinos desafortunadamente giraban despacio —dijo Sancho— y nadie los miraba desde el camino. ".repeat(9);

/** A novel on its pages, at a size at which they can be read. */
async function openPages(novel: Novel) {
  const opened = await openNovel(novel);
  const { controller, getState } = opened;
  await controller.layouts.bring(findRoot(getState().manifest?.binder ?? [], "manuscript").id);
  show(
    <ProjectContext value={controller}>
      <div style={{ display: "flex", height: "100vh" }}>
        <LayoutScreen />
      </div>
    </ProjectContext>,
  );
  await expect.poll(() => document.querySelector("[data-block]")).not.toBeNull();
  return opened;
}

const caret = () => document.querySelector(".mlv-page-marks__caret:not([hidden])");
const pagesText = () =>
  [...document.querySelectorAll("[data-block]")].map((it) => it.textContent?.replaceAll("\u00AD", "")).join("|");

test("what is typed on a page is in its scene", async () => {
  const { savedTextOf, controller, idOf } = await openPages({
    "I/Uno": ["# Alba", LONG, "fin"],
    "I/Dos": ["# Ocaso", "dos"],
  });
  const block = document.querySelector(`[data-block="${idOf("Uno")}#2"]`) as HTMLElement;
  await userEvent.click(block, { position: { x: 1, y: 4 } });
  await expect.poll(caret).not.toBeNull();
  await userEvent.keyboard("Por ");
  await expect.poll(pagesText).toContain("Por fin");
  expect(await controller.settle()).toBe(true);
  expect(await savedTextOf("Uno")).toContain("Por fin");
});
