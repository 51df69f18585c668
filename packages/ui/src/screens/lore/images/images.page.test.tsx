import { Frame } from "@marlevo/kit";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ImagePicker } from "../../../components/images/ImagePicker";
import { openNovel } from "../../../state/openNovel.fixture";
import { ProjectContext } from "../../../state/useProject";
import { ImageGallery } from "./ImageGallery";

const button = (name: string) => page.getByRole("button", { name, exact: true });

async function openGallery() {
  const novel = await openNovel();
  show(
    <ProjectContext value={novel.controller}>
      <Frame>
        <ImageGallery />
      </Frame>
    </ProjectContext>,
  );
  return novel;
}

test("dropped pictures come in, what is none is refused by name, and a film is not even read", async () => {
  const { outside, getState } = await openGallery();
  const film = new File([new Uint8Array(20 * 1024 * 1024 + 1)], "película.mp4");
  film.arrayBuffer = () => Promise.reject(new Error("Se leyó entera"));
  drop(await picture("faro.png", "teal"), film, await picture("mar.png", "navy"));
  await expect.element(button("Abrir mar")).toBeInTheDocument();
  expect(getState().assets.map(({ name }) => name)).toEqual(["faro", "mar"]);
  expect(getState().notice).toMatchObject({ values: { name: "película.mp4", message: /máximo es 20 MB/ } });
  expect(outside.callsOf("addImageBytes")).toHaveLength(2);
});

test("a picture is looked at, named, tagged and taken away", async () => {
  const { controller, getState } = await openGallery();
  drop(await picture("faro.png", "teal"));
  await button("Abrir faro").click();
  await expect.element(button("Cerrar")).toHaveFocus();
  await expect.element(page.getByRole("img", { name: "faro" })).toBeVisible();
  await page.getByRole("textbox", { name: "Nombre" }).fill("El faro de noche");
  await page.getByRole("textbox", { name: "Etiquetas" }).click();
  await userEvent.keyboard("Mapa, norte, mapa{Enter}costa{Escape}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await controller.settle();
  expect(getState().assets).toMatchObject([{ name: "El faro de noche", tags: ["Mapa", "norte", "costa"] }]);

  await button("Abrir El faro de noche").click();
  await button("Quitar de la galería").click();
  await userEvent.keyboard("{Enter}"); // a second press takes nothing away
  await expect.element(button("Cerrar")).toHaveFocus();
  await button("Quitar de la galería").click();
  await button("Sí, quitar").click();
  await expect.element(page.getByText("Aún no hay imágenes.")).toBeInTheDocument();
});

test("only pictures near the view are read and in memory", async () => {
  const { outside, controller } = await openGallery();
  const bytes = await picture("", "teal");
  const files = Array.from({ length: 300 }, (_, i) => new File([bytes], `foto ${i}.png`));
  await controller.assets.addFiles(files);
  await expect.poll(() => document.querySelectorAll("img").length).toBeGreaterThan(10);
  const [first] = document.querySelectorAll("img");
  const release = outside.holding("loadPreview");
  const gallery = page.getByRole("region", { name: "Imágenes" }).element();
  for (const share of [1 / 3, 2 / 3, 1]) {
    gallery.scrollTop = share * gallery.scrollHeight;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  await expect.poll(() => first?.isConnected).toBe(false);
  release();
  await expect.element(button("Abrir foto 299").getByRole("presentation")).toBeInTheDocument();
  expect(outside.callsOf("loadPreview").length).toBeLessThan(150); // those passed on the way were never read
  const isInMemory = () =>
    fetch(first?.src ?? "").then(
      () => true,
      () => false,
    );
  await expect.poll(isInMemory).toBe(false); // it goes a moment after the picture
});

test("a new picture is chosen as soon as it is uploaded", async () => {
  const { controller, outside, getState } = await openNovel();
  const picked: (string | null)[] = [];
  show(
    <ProjectContext value={controller}>
      <ImagePicker current="gone" onPick={(id) => picked.push(id)} onClose={() => {}} />
    </ProjectContext>,
  );
  outside.picks(null);
  await button("Subir una nueva…").click();
  const bytes = new Uint8Array(await (await picture("", "teal")).arrayBuffer());
  outside.picks([
    { name: "a.png", bytes },
    { name: "b.png", bytes },
  ]);
  await button("Subir una nueva…").click();
  await expect.poll(() => picked).toEqual([getState().assets[0]?.id]);
  await button("Elegir b").click();
  await button("Quitar la imagen").click();
  expect(picked.slice(1)).toEqual([getState().assets[1]?.id, null]);
});

function drop(...files: readonly File[]): void {
  const dataTransfer = new DataTransfer();
  for (const file of files) dataTransfer.items.add(file);
  const gallery = page.getByRole("region", { name: "Imágenes" }).element();
  for (const type of ["dragover", "drop"]) {
    gallery.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
  }
}

async function picture(name: string, color: string): Promise<File> {
  const canvas = new OffscreenCanvas(300, 200);
  const context = canvas.getContext("2d");
  if (context) context.fillStyle = color;
  context?.fillRect(0, 0, 300, 200);
  return new File([await canvas.convertToBlob()], name);
}
