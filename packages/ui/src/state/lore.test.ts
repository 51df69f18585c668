/*
 * Checks how fichas and their categories are kept in the project, and where new nodes land in the
 * binder. Both tests open a novel in memory, give commands to the controller and read its state
 * back; the first also follows a ficha into the glossary and its saved text.
 */
import { findNode } from "@marlevo/core";
import { expect, test } from "vitest";
import { openNovel } from "./openNovel.fixture";

test("a category of the author's own makes fichas, and they outlive it", async () => {
  const { controller, getState, savedTextOf } = await openNovel();
  const { lore } = controller;
  expect(lore.addCategory({ name: "Personajes" })).toBe("Ya existe una categoría con ese nombre.");
  expect(lore.addCategory({ name: "Barcos", singular: "Barco", fields: ["Eslora"] })).toBeNull();
  const [ships] = getState().manifest?.lore?.custom ?? [];
  const values = { Eslora: "Nueve metros" };
  const id = await controller.createFicha(ships?.id ?? "", "  La\nGaviota ", { values, glossary: true });
  const ficha = () => findNode(getState().manifest?.binder ?? [], id ?? "");
  // The title is trimmed and its line break became a space. The three words are the field's label
  // and its value: Eslora, Nueve, metros.
  expect(ficha()).toMatchObject({ title: "La Gaviota", loreKind: ships?.id, words: 3 });
  expect(getState().editing?.nodeId).toBe(id);
  expect(getState().glossary).toMatchObject([{ term: "La Gaviota", bibleNodeId: id, category: "Barco" }]);
  expect(await savedTextOf("La Gaviota")).toBe("Eslora\nNueve metros");
  expect(await controller.createFicha("character", " ")).toBeNull();

  const shared = lore.exportText();
  // The ficha stays but loses its kind, and with no category left the manifest drops lore
  // altogether. The text exported just before is what brings Barcos back.
  lore.removeCategory(ships?.id ?? "");
  expect(ficha().loreKind).toBeUndefined();
  expect(getState().manifest).not.toHaveProperty("lore");
  expect(lore.importText("hola")).toHaveProperty("error");
  expect(lore.importText(shared)).toEqual({ added: ["Barcos"], skipped: [] });
  lore.hideUnused();
  lore.showAll();
  expect(await controller.settle()).toBe(true);
  expect(getState().manifest?.lore).toMatchObject({ custom: [{ name: "Barcos" }], hidden: [] });
});

test("after a look at a ficha the next scene still belongs to the novel, and the next ficha to the folder at hand", async () => {
  const { controller, getState, idOf } = await openNovel({ Faro: ["Uno"], "Biblia/Puerto/Ana": ["Farera"] });
  const parentOf = (id: string | null) => findNode(getState().manifest?.binder ?? [], id ?? "").parentId;
  await controller.select(idOf("Ana"));
  controller.addNode("text");
  // Ana is selected, yet the scene goes beside Faro and not into Puerto. For the ficha, nearId is
  // the folder itself, which becomes the parent.
  expect(parentOf(getState().selectedId)).toBe(parentOf(idOf("Faro")));
  expect(parentOf(await controller.createFicha("character", "Eva", { nearId: idOf("Puerto") }))).toBe(idOf("Puerto"));
});
