import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test("only the answer to the latest query shows, and the results before it until then", async () => {
  const { outside, controller, getState } = await openNovel();
  for (const query of ["f", "fa", "faro"]) controller.setSearchQuery(query);
  await vi.advanceTimersByTimeAsync(200);
  expect(outside.callsOf("search")).toEqual([["faro"]]);
  const { results = [] } = getState().search ?? {};
  const [hit] = results;
  expect(hit?.title).toBe("El faro apagado");

  const release = outside.holding("search");
  controller.setSearchQuery("carta");
  await vi.advanceTimersByTimeAsync(200);
  expect(getState().search).toMatchObject({ query: "carta", loading: true, results });
  controller.clearSearch();
  release();
  await vi.advanceTimersByTimeAsync(0);
  expect(getState().search).toBeNull();

  const works = outside.failing("search");
  controller.setSearchQuery("mar");
  await vi.advanceTimersByTimeAsync(200);
  expect(getState().search).toMatchObject({ failed: true, results: [] });
  works();
  await controller.rebuildSearchIndex();
  expect(getState().search).toMatchObject({ failed: false, loading: false });
  for (const folder of getState().expanded) controller.toggle(folder);
  if (hit) await controller.openSearchResult(hit);
  expect(getState().expanded.size).toBeGreaterThan(0); // the outline shows where it is
  expect(getState()).toMatchObject({ selectedId: hit?.nodeId, find: { nodeId: hit?.nodeId, query: "mar" } });
});

test("Enter right behind the last letter leads to what that word finds", async () => {
  const { controller } = await openNovel();
  controller.setSearchQuery("faro");
  const first = await controller.findFirst();
  expect(first?.title).toBe("El faro apagado");
  controller.setSearchQuery("nada de esto");
  expect(await controller.findFirst()).toBeUndefined();
});

test("a right click offers what every part of the screen has, and each gets its own choice back", async () => {
  const { outside, controller } = await openNovel();
  const chosen: string[] = [];
  const source = (name: string, ids: readonly string[]) => () => ({
    items: ids.map((id) => ({ id, label: `${name} ${id}` })),
    run: (id: string) => void chosen.push(`${name} ${id}`),
  });
  controller.registerMenuSource(source("nadie", []));
  controller.registerMenuSource(() => null);
  const remove = controller.registerMenuSource(source("notas", ["add"]));
  controller.registerMenuSource(source("glosario", ["ver:1"]));
  const menu = await outside.rightClick();
  expect(menu.items.map((item) => item.id)).toEqual(["0:add", "1:ver:1"]);
  for (const id of ["1:ver:1", "0:add", "7:add"]) menu.run(id);
  expect(chosen).toEqual(["glosario ver:1", "notas add"]);
  remove();
  expect((await outside.rightClick()).items).toHaveLength(1);
});

test("the spell checker hears of the book's names when they change, and not otherwise", async () => {
  const { outside, controller, idOf } = await openNovel();
  const sent = () => outside.callsOf("setSpellWords").map(([words]) => words);
  await vi.advanceTimersByTimeAsync(1000);
  expect(sent()).toEqual([["Inés Arrieta", "Puerto Viento"]]);
  controller.rename(idOf("Marea baja"), "Marea alta");
  await vi.advanceTimersByTimeAsync(1000);
  await controller.glossary.sendTerm("tajamar");
  await vi.advanceTimersByTimeAsync(1000);
  await controller.closeProject();
  await vi.advanceTimersByTimeAsync(1000);
  expect(sent().slice(1)).toEqual([["Inés Arrieta", "Puerto Viento", "tajamar"], []]);
});
