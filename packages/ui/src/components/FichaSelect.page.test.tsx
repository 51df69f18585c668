import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { openNovel } from "../state/openNovel.fixture";
import { ProjectContext } from "../state/useProject";
import { FichaSelect } from "./FichaSelect";

test("a ficha is chosen from all of them, those of the fitting kind first", async () => {
  const { controller, idOf } = await openNovel({ "Biblia/Bosque": [], "Biblia/Carta": [], "Biblia/Ana": [] });
  controller.setNodeInfo(idOf("Bosque"), { loreKind: "place" });
  controller.setNodeInfo(idOf("Ana"), { loreKind: "character" });
  const chosen: (string | null)[] = [];
  const choose = (id: string | null) => chosen.push(id);
  show(
    <ProjectContext value={controller}>
      <FichaSelect label="Persona" value={idOf("Carta")} preferKind="character" onChange={choose} />
      <FichaSelect label="Nodo" value="borrada" onChange={choose} />
    </ProjectContext>,
  );
  const list = (name: string) => page.getByRole("combobox", { name });
  const texts = (name: string) => [...(list(name).element() as HTMLSelectElement).options].map(({ text }) => text);
  const [ana, bosque, carta] = ["Ana (Personaje)", "Bosque (Lugar)", "Carta (Sin clasificar)"];
  expect(texts("Persona")).toEqual(["Sin ficha", ana, bosque, carta]);
  expect(texts("Nodo")).toEqual(["Sin ficha", bosque, carta, ana]);
  await expect.element(list("Persona")).toHaveValue(idOf("Carta"));
  await expect.element(list("Nodo")).toHaveValue("");
  await list("Nodo").selectOptions(ana);
  await list("Persona").selectOptions("Sin ficha");
  expect(chosen).toEqual([idOf("Ana"), null]);
});
