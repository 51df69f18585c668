import { type Board, boardTimeline, type TimelineData } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../../../state/openNovel.fixture";
import { ProjectContext } from "../../../../state/useProject";
import { useWorkspace } from "../../../../state/workspace";
import { TimelineEditor } from "./TimelineEditor";

async function openTimeline(data?: TimelineData) {
  const novel = await openNovel();
  const { id } = (await novel.controller.boards.create("timeline", "Campanas", data)) as Board;
  const open = () =>
    show(
      <ProjectContext value={novel.controller}>
        <div style={{ display: "flex", height: 800, width: 1200 }}>
          <TimelineEditor boardId={id} />
        </div>
      </ProjectContext>,
    );
  const root = open();
  const comesBack = () => {
    root.unmount();
    open();
  };
  const events = () => boardTimeline(novel.getState().boards.find((board) => board.id === id) as Board).events;
  return { ...novel, events, comesBack };
}

const box = (name: string) => page.getByRole("textbox", { name, exact: true });
const button = (name: string) => page.getByRole("button", { name, exact: true });

test("events are added with the keyboard, put in order and removed", async () => {
  const { events } = await openTimeline();
  await box("Título del hecho nuevo").click();
  await userEvent.keyboard("Arde la nave{Tab}Año 271{Tab}271,5{Enter}");
  await userEvent.keyboard("Se cuela la campana{Tab}{Tab}-1{Enter}");
  await userEvent.keyboard("{Tab}un día cualquiera{Enter}");
  await userEvent.keyboard("{Enter}"); // nothing typed, nothing added
  await userEvent.keyboard("{Control>}z{/Control}"); // the box is empty: it goes for the event
  await expect.poll(events).toHaveLength(2);
  await userEvent.keyboard("{Control>}{Shift>}z{/Shift}{/Control}");
  await expect.poll(events).toHaveLength(3);
  await userEvent.keyboard("Nad{Control>}z{/Control}");
  expect(events()).toMatchObject([{ year: 271 }, { year: -1 }, { title: "", date: "un día cualquiera" }]);

  let heard = 0;
  window.addEventListener("keydown", ({ key }) => key === "Escape" && heard++);
  await button("Subir el hecho").click();
  await userEvent.keyboard("{Escape}"); // lets go of the event, and leads nowhere else
  await expect.element(button("Subir el hecho")).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  expect(heard).toBe(0);
  await button("Hecho (sin título)").click();
  await button("Ordenar por año").click();
  const inOrder = page.getByRole("list", { name: "Hechos en orden" }).getByRole("button");
  expect(inOrder.elements().map((element) => element.getAttribute("aria-label"))).toEqual([
    "Hecho Se cuela la campana",
    "Hecho Arde la nave",
    "Hecho (sin título)",
  ]);
  await button("Quitar el hecho").click();
  await expect.element(button("Quitar el hecho")).not.toBeInTheDocument();
  expect(events()).toHaveLength(2);
  await expect.element(button("Hecho Arde la nave")).toHaveFocus();

  await userEvent.keyboard("{Control>}zz{/Control}");
  expect(events().map(({ year }) => year)).toEqual([271, undefined, -1]);
});

test("Ctrl+Z in a box takes back one event, however long it is held", async () => {
  const { events } = await openTimeline();
  await box("Título del hecho nuevo").click();
  await userEvent.keyboard("Arde la nave{Enter}Se cuela la campana{Enter}Suena{Enter}");
  await expect.poll(events).toHaveLength(3);
  const held = "{Control>}{z>99}{/z}{/Control}";
  await userEvent.keyboard(held);
  await expect.poll(events).toHaveLength(2);
  await button("Hecho Se cuela la campana").click();
  await box("Qué pasó").click();
  expect(events()).toHaveLength(2);
  await userEvent.keyboard(held); // this box goes away with its event
  await expect.element(button("Hecho Arde la nave")).toHaveFocus();
  expect(events()).toHaveLength(1);
});

test("a year is read as it is written in books, and what is none is not dropped without a word", async () => {
  const { events } = await openTimeline();
  await box("Título del hecho nuevo").fill("Funden la campana");
  await box("Año del hecho nuevo").fill("hace mucho");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("«hace mucho» no es un año");
  expect(events()).toHaveLength(0);
  await box("Año del hecho nuevo").fill("300 a. C.");
  await userEvent.keyboard("{Enter}");
  expect(events()).toMatchObject([{ year: -300 }]);

  await box("Año (para ordenar)").fill("antaño");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("«antaño» no es un año");
  expect(events()).toMatchObject([{ year: -300 }]);
});

test("an event that was not added yet waits for the author to come back", async () => {
  const { events, comesBack } = await openTimeline();
  await box("Título del hecho nuevo").fill("Arde la nave mayor");
  await box("Fecha del hecho nuevo").fill("Año 271");
  comesBack();
  await box("Título del hecho nuevo").click();
  await userEvent.keyboard("{Enter}");
  expect(events()).toMatchObject([{ title: "Arde la nave mayor", date: "Año 271" }]);
  await expect.element(box("Título del hecho nuevo")).toHaveValue("");
});

test("a note belongs to the event it was typed for, and the scene that tells the event is a click away", async () => {
  const event = { date: "", note: "", year: 5 };
  const { events, getState, idOf, controller } = await openTimeline({
    events: [
      { ...event, id: "a", title: "El fuego" },
      { ...event, id: "b", title: "El hielo" },
    ],
  });
  await button("Hecho El fuego").click();
  await box("Nota").fill("Nadie vio\nquién lo prendió.");
  await box("Año (para ordenar)").fill("");
  await button("Hecho El hielo").click();
  await expect.element(box("Nota")).toHaveValue("");
  expect(events()[0]).toEqual({ id: "a", title: "El fuego", date: "", note: "Nadie vio quién lo prendió." });

  await page.getByLabelText("Escena del libro").selectOptions("La libreta");
  await box("Nota").fill("A medias");
  await controller.settle();
  await button("Abrir la escena").click();
  await expect.poll(() => getState().selectedId).toBe(idOf("La libreta"));
  expect(useWorkspace.getState().mode).toBe("write");
  expect(events()[1]).toMatchObject({ note: "A medias", sceneId: idOf("La libreta") });
});
