/*
 * Runs the controller's layout commands against a host in memory and checks both the state and
 * what another device finds stored. openLayout() brings the layout of the whole manuscript, and
 * the tests go on from there: bringing it again, undo and redo, a conflict between devices,
 * reading the book's text, removing. Through outside they make host calls fail, count them and act
 * as the second device.
 */
import { findRoot, type LayoutBundle } from "@marlevo/core";
import { expect, test } from "vitest";
import { openNovel } from "./openNovel.fixture";
import { takeOffer } from "./takeOffer";

/** Each name stands for a change of the author's. */
const named = (name: string) => (bundle: LayoutBundle) => ({
  ...bundle,
  masters: bundle.masters.map((master) => ({ ...master, name })),
});

async function openLayout() {
  const novel = await openNovel();
  const { controller, getState } = novel;
  const manuscript = findRoot(getState().manifest?.binder ?? [], "manuscript").id;
  const layout = await controller.layouts.bring(manuscript);
  if (!layout) throw new Error("no layout");
  // Looks the layout up on each call, so it gives the name that the state has at that moment, not
  // the one from when the layout was brought.
  const nameNow = () => getState().layouts.find(({ id }) => id === layout.id)?.bundle.masters[0]?.name;
  return { ...novel, layout, manuscript, nameNow };
}

test("a book has one layout, also when the list of them could not be read", async () => {
  const { outside, controller, getState, layout, manuscript, idOf } = await openLayout();
  expect(layout).toMatchObject({ title: "Manuscrito completo", rev: 1 });
  const chapter = idOf("La llegada");
  // Both calls start before either has an answer, yet they must end in one layout, with one id.
  const [first, second] = await Promise.all([chapter, chapter].map((id) => controller.layouts.bring(id)));
  expect(first).toMatchObject({ title: "La llegada", id: second?.id });

  // The list fails while the project opens again. bring() then answers null with a notice instead
  // of making a second layout for the manuscript; after works() the stored one is found under its
  // old id.
  const works = outside.failing("listLayouts");
  await controller.openRecent(getState().recents[0]?.path ?? "");
  expect(await controller.layouts.bring(manuscript)).toBeNull();
  expect(getState().notice?.key).toBe("notice.layoutSaveFailed");
  works();
  expect(await controller.layouts.bring(manuscript)).toMatchObject({ id: layout.id });
  expect(await outside.otherDevice().listLayouts()).toHaveLength(2);
});

test("the author takes changes of a layout back and makes them again, but not those that follow from the text", async () => {
  const { outside, controller, getState, layout, nameNow } = await openLayout();
  const { update, undo, redo } = controller.layouts;
  const before = nameNow();
  await update(layout.id, (bundle) => ({ ...bundle, pages: [...bundle.pages] })); // the same again is no step
  await undo(layout.id);
  // Still the one save from bringing the layout: neither the update that changed nothing nor the
  // undo without a step wrote anything.
  expect(outside.callsOf("saveLayout")).toHaveLength(1);

  // Two steps, uno and dos, though both updates start at once. The undo goes back to uno, the
  // update without history leaves the redo in place, so redo brings dos, and two more undos reach
  // the first name.
  await Promise.all([update(layout.id, named("uno")), update(layout.id, named("dos"))]);
  await undo(layout.id);
  await update(layout.id, (bundle) => ({ ...bundle, pages: [] }), { history: false });
  await redo(layout.id);
  expect(nameNow()).toBe("dos");
  await undo(layout.id);
  await undo(layout.id);
  expect(nameNow()).toBe(before);
  await update(layout.id, named("tres"));
  // Both earlier steps were undone, so tres is the one step to undo, and as a new change it clears
  // what could be made again.
  expect(getState().history[layout.id]).toMatchObject({ undo: { length: 1 }, redo: { length: 0 } });
  expect((await outside.otherDevice().listLayouts())[0]?.bundle.masters[0]?.name).toBe("tres");
});

test("of a layout that two devices changed, both versions stay, and the author goes on", async () => {
  const { outside, controller, layout, nameNow } = await openLayout();
  // This save uses up the rev that the controller still holds, so the controller's next save comes
  // with one that is out of date.
  await outside.otherDevice().saveLayout({ ...layout, bundle: named("de allá")(layout.bundle) }, layout.rev);
  await controller.layouts.update(layout.id, named("de aquí"));
  // A second update after the conflict has to go on in the same layout and make no further copy.
  await controller.layouts.update(layout.id, named("y sigue"));
  const kept = (await outside.otherDevice().listLayouts()).map(({ title, bundle }) => [title, bundle.masters[0]?.name]);
  expect(new Map(kept as [string, string][])).toEqual(
    new Map([
      ["Manuscrito completo", "y sigue"],
      ["Manuscrito completo (copia en conflicto)", "de allá"],
    ]),
  );
  expect(nameNow()).toBe("y sigue");
  expect(await controller.settle()).toBe(true);
});

test("a book is read with what was written a moment ago, and never without a scene that can't be read", async () => {
  const { outside, controller, getState, layout, idOf, type } = await openLayout();
  await controller.select(idOf("La libreta"));
  type("Vuelve.");
  const source = await controller.layouts.loadSource(layout);
  expect(JSON.stringify(source)).toContain("Vuelve.");
  // Nothing makes the call work again here. One scene that fails is enough for loadSource() to
  // answer null rather than give a book with a gap.
  outside.failing("loadDocument", "Fichero dañado");
  expect(await controller.layouts.loadSource(layout)).toBeNull();
  expect(getState().notice).toMatchObject({ key: "notice.bookReadFailed" });
});

test("a layout or a board that was taken away comes back at once, with all that is in it", async () => {
  const { controller, getState, layout } = await openLayout();
  const family = await controller.boards.create("tree", "Los Ruiz", { people: ["Ana"] });
  for (const { remove, id, title, kept } of [
    { remove: controller.layouts.remove, id: layout.id, title: layout.title, kept: { bundle: layout.bundle } },
    { remove: controller.boards.remove, id: family?.id ?? "", title: "Los Ruiz", kept: { data: { people: ["Ana"] } } },
  ]) {
    // Layouts and boards are searched together, so one body serves both. A removed record is still
    // found in the state, with deletedAt set.
    const found = () => [...getState().layouts, ...getState().boards].find((record) => record.id === id);
    await remove(id);
    expect(found()?.deletedAt).toEqual(expect.any(String));
    expect(getState().notice).toMatchObject({ key: "notice.removed", values: { title } });
    takeOffer(controller);
    await controller.settle();
    expect(found()).toMatchObject({ deletedAt: null, ...kept });
  }
});
