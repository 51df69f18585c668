/*
 * Builds a graph board in a fresh project, mounts the editor in a real browser and drives it
 * through its Spanish labels, the pointer and the keyboard. Checks look at two sides: the stored
 * graph, which graph() reads from the project's state, and the boxes on the screen. The drawing
 * follows an edit a moment later, since it may come from a worker. So the tests wait with
 * expect.element or expect.poll before they measure boxes, while graph() is read directly.
 */
import { type Board, boardGraph, type GraphData } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../../../state/openNovel.fixture";
import { ProjectContext } from "../../../../state/useProject";
import { GraphEditor } from "./GraphEditor";

async function openGraph(kind: "tree" | "network", data?: GraphData) {
  const novel = await openNovel();
  const { id } = (await novel.controller.boards.create(kind, "Las dos casas", data)) as Board;
  show(
    <ProjectContext value={novel.controller}>
      <div style={{ display: "flex", height: 800, width: 1200 }}>
        <GraphEditor boardId={id} />
      </div>
    </ProjectContext>,
  );
  // Looks the board up again at each call, so that it shows the edits made since; a board kept
  // from the start would be stale.
  const graph = () => boardGraph(novel.getState().boards.find((board) => board.id === id) as Board);
  return { ...novel, graph };
}

const box = (name: string) => page.getByRole("textbox", { name, exact: true });
/**
 * Exact, because a thing has two buttons: "Teodora" in the panel's list and "Elemento Teodora" in
 * the diagram. A loose match would find both.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const choose = (label: string, option: string) => page.getByLabelText(label).selectOptions(option);

const NAMES = ["Anselmo Marlasca", "Teodora Ibarz", "Bruno Marlasca", "Benigna de la Lonja y Solvane"];
/**
 * Two columns and two rows: index 1 stands at (200, 0), index 2 at (-200, 200). The drag test
 * relies on Teodora, index 1, starting on the positive side.
 */
const NETWORK: GraphData = {
  nodes: NAMES.map((label, i) => ({ id: `${i}`, label, x: (i % 2) * 400 - 200, y: Math.floor(i / 2) * 200 })),
  links: [{ id: "debt", kind: "enemy", from: "0", to: "1", label: "le debe una" }],
};

test("a family is built and tied together with the keyboard in the panel", async () => {
  const { graph } = await openGraph("tree");
  await box("Nombre nuevo").click();
  await userEvent.keyboard("Anselmo{Enter}Teodora{Enter}Bruno{Enter}");
  await button("Elemento Anselmo").click();
  await choose("Con quién", "Bruno");
  // No kind has been chosen yet, so this takes the preset one, which the links below show to be
  // "parent", from the chosen thing to the other.
  await button("Vincular").click();
  // Anselmo is already Bruno's parent. Making him Bruno's child as well would close a circle, so
  // this link must be refused with an alert.
  await choose("Tipo de vínculo", "Hijo o hija de");
  await button("Vincular").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Eso haría a alguien su propio antepasado.");
  await choose("Tipo de vínculo", "Pareja de");
  await choose("Con quién", "Teodora");
  await button("Vincular").click();

  const [anselmo, teodora, bruno] = graph().nodes.map(({ id }) => id);
  // An array must match in length too, so the refused link would be noticed here as a third entry.
  expect(graph().links).toMatchObject([
    { kind: "parent", from: anselmo, to: bruno },
    { kind: "partner", from: anselmo, to: teodora },
  ]);
  // Choosing another thing must empty the select, or the next link could go to a partner meant for
  // the thing before.
  await button("Teodora").click();
  await expect.element(page.getByLabelText("Con quién")).toHaveValue("");
  await button("Bruno").click();
  // The link is stored once, as parent from Anselmo to Bruno, and must read the other way round
  // when seen from Bruno.
  await expect
    .element(page.getByRole("list", { name: "Vínculos del elemento" }))
    .toHaveTextContent("Hijo o hija de: Anselmo");
  const top = (name: string) => button(`Elemento ${name}`).element().getBoundingClientRect().top;
  expect(top("Anselmo")).toBe(top("Teodora"));
  // Partners share a row, and their child stands more than 50 pixels lower.
  expect(top("Bruno")).toBeGreaterThan(top("Teodora") + 50);

  // Bruno is the chosen one. His link must go with him, which leaves two things and one link, and
  // the focus must land on a row that still exists.
  await button("Quitar del diagrama").click();
  expect(graph()).toMatchObject({ nodes: { length: 2 }, links: { length: 1 } });
  await expect.element(button("Teodora")).toHaveFocus();
  // One step back brings both the thing and its link, so the removal counts as a single edit.
  await button("Deshacer").click();
  expect(graph()).toMatchObject({ nodes: { length: 3 }, links: { length: 2 } });
  await userEvent.keyboard("{Control>}y{/Control}");
  expect(graph().nodes).toHaveLength(2);
});

test("no name is wider than its box", async () => {
  const names = ["Ximena de Foncebadón", "CONDES DE LA MAGDALENA Y SU GENTE", "Iria"];
  await openGraph("network", { nodes: names.map((label, i) => ({ id: `${i}`, label, x: 0, y: 60 * i })), links: [] });
  // querySelectorAll does not wait. Without this line the loop could run over no boxes at all and
  // pass.
  await expect.element(button("Elemento Iria")).toHaveTextContent("Iria");
  for (const thing of document.querySelectorAll(".mlv-thing")) {
    // A missing rect counts as 0 wide and so fails below, since no width is less than -4.
    const [box = 0, name = 0] = ["rect", "text"].map(
      (part) => thing.querySelector(part)?.getBoundingClientRect().width,
    );
    expect(name).toBeLessThan(box - 4);
  }
});

test("what was typed for one thing goes to it when another is pressed, and a ficha gives its own name", async () => {
  const { graph, controller, idOf } = await openGraph("network", NETWORK);
  await button("Elemento Anselmo Marlasca").click();
  // There is no Enter here: the text is still unsaved when the next thing is pressed, and must go
  // to Anselmo, not to Bruno.
  await box("Nombre del elegido").fill("Anselmo el Viejo");
  await button("Elemento Bruno Marlasca").click();
  await expect.element(box("Nombre del elegido")).toHaveValue("Bruno Marlasca");
  expect(graph().nodes.map(({ label }) => label)).toEqual(["Anselmo el Viejo", ...NAMES.slice(1)]);

  const ficha = (await controller.createFicha("character", "Oreste")) as string;
  await choose("Ficha enlazada", "Oreste (Personaje)");
  await expect.element(button("Elemento Oreste")).toBeVisible();
  // With its ficha in the trash the thing shows its own label again, which the link had covered
  // but not replaced. The ficha itself can still be found by name.
  controller.trash(ficha);
  await expect.element(button("Elemento Bruno Marlasca")).toBeVisible();
  expect(idOf("Oreste")).toBe(ficha);
});

test("in a network things stay where they are dragged, or moved with the arrows", async () => {
  const { graph, outside } = await openGraph("network", NETWORK);
  const thing = button("Elemento Teodora Ibarz");
  await expect.element(thing).toBeVisible();
  const before = thing.element().getBoundingClientRect();
  // Counted beforehand, so that saves from setting up the board don't matter: the whole drag may
  // add just one.
  const saves = outside.callsOf("saveBoard").length;
  await userEvent.dragAndDrop(thing, page.getByRole("group", { name: "Diagrama de Las dos casas" }), {
    sourcePosition: { x: 10, y: 10 },
    targetPosition: { x: 300, y: 500 },
  });
  const after = thing.element().getBoundingClientRect();
  expect(after.left).not.toBeCloseTo(before.left);
  expect(outside.callsOf("saveBoard")).toHaveLength(saves + 1);
  const { x = 0, y } = graph().nodes[1] ?? {};
  // Teodora began at x = 200, so a negative place proves that the drop was stored, not merely
  // shown.
  expect(x).toBeLessThan(0);
  const other = button("Elemento Bruno Marlasca").element();
  const still = other.getBoundingClientRect().left;

  // One plain step and one with Shift come to 60 units together, and y must not change.
  await userEvent.keyboard("{ArrowRight}{Shift>}{ArrowRight}{/Shift}");
  expect(graph().nodes[1]).toMatchObject({ x: x + 60, y });
  // Thirty repeats carry the thing far out of its old place. Were the view fitted again, Bruno's
  // box would shift on the screen, so its left edge has to stay exactly the same.
  await userEvent.keyboard("{Shift>}{ArrowLeft>30}{/Shift}");
  await expect.poll(() => thing.element().getBoundingClientRect().left).toBeLessThan(after.left - 500);
  expect(other.getBoundingClientRect().left).toBe(still);
});

test("the whole stays in sight while things are added, until the author moves the view", async () => {
  await openGraph("tree", { ...NETWORK, links: [] });
  // The button that resets the zoom also shows it, so its text serves as the measure.
  const zoom = () => button("Restablecer el zoom").element().textContent;
  await expect.element(button("Elemento Teodora Ibarz")).toBeVisible();
  const first = zoom();
  await box("Nombre nuevo").click();
  await userEvent.keyboard("Oreste{Enter}Iria{Enter}Gaspar{Enter}");
  await expect.poll(zoom).not.toBe(first);
  // Zooming by hand counts as moving the view; from here on additions must no longer fit it again.
  await button("Acercar").click();
  const chosen = zoom();
  await box("Nombre nuevo").click();
  await userEvent.keyboard("Sabela{Enter}");
  // Once Sabela is visible the new drawing has arrived, so a zoom read now would show an unwanted
  // fit.
  await expect.element(button("Elemento Sabela")).toBeVisible();
  expect(zoom()).toBe(chosen);
});

test("things find their own places until one is dragged; then all stay where they are", async () => {
  const { graph } = await openGraph("network");
  await box("Nombre nuevo").click();
  await userEvent.keyboard("Oreste{Enter}Iria{Enter}Gaspar{Enter}");
  const gaspar = button("Elemento Gaspar");
  await gaspar.click();
  // The attribute is in units of the drawing, so moving or zooming the view does not change it, as
  // it would a place on the screen.
  const placeOf = (name: string) => button(`Elemento ${name}`).element().querySelector("rect")?.getAttribute("x");
  const [oreste, iria] = [placeOf("Oreste"), placeOf("Iria")];
  // Moving Gaspar by hand is what fixes the others; Quell, added afterwards, must not push them
  // about.
  await userEvent.keyboard("{Shift>}{ArrowDown}{ArrowDown}{/Shift}");
  await box("Nombre nuevo").click();
  await userEvent.keyboard("Quell{Enter}");
  await expect.element(button("Elemento Quell")).toBeVisible();
  expect([placeOf("Oreste"), placeOf("Iria")]).toEqual([oreste, iria]);
  // A stored x is the middle of a box and the rect begins 75 units to its left: a thing stored at
  // 100 has its rect at 25. Equal values show that the drawn places went into the data.
  expect(
    graph()
      .nodes.map(({ x }) => String(x - 75))
      .slice(0, 2),
  ).toEqual([oreste, iria]);
});

test("a full diagram says so and keeps the name that was typed", async () => {
  // Exactly as many as fit, each at its own place: number 26 stands in the second column, at (200,
  // 104).
  const nodes = Array.from({ length: 500 }, (_, i) => ({
    id: `${i}`,
    label: `Casa ${i}`,
    x: (i % 25) * 200,
    y: i * 4,
  }));
  const { graph } = await openGraph("network", { nodes, links: [] });
  await box("Nombre nuevo").fill("La última");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("caben 500 elementos");
  // The refused name stays in the box, so that it need not be typed again.
  await expect.element(box("Nombre nuevo")).toHaveValue("La última");
  expect(graph().nodes).toHaveLength(500);
});
