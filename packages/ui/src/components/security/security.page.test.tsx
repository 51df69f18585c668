/*
 * Runs the security and recovery dialogs in a real browser against a small novel of three scenes.
 * `openSafety` builds the project, opens the dialog through the workspace state and returns the
 * novel, whose `outside` lets a test make calls fail, read which calls were made, or write as
 * another device. The first test covers settings and export, the second restoring, the third a
 * failed listing. Elements are found by role and by their Spanish names, so a changed translation
 * breaks these tests.
 */
import { docFrom } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { SecurityDialog } from "./SecurityDialog";

const safety = page.getByRole("dialog", { name: "Seguridad de tus archivos" });
const recovery = page.getByRole("dialog", { name: "Recuperar desde una copia" });
const list = recovery.getByRole("list");
const inRecovery = (name: string | RegExp) => recovery.getByRole("button", { name });

// The workspace store is shared by the whole module; without the reset, a dialog opened by one
// test would still be open in the next.
beforeEach(() => useWorkspace.setState(createInitialWorkspace()));

async function openSafety() {
  const novel = await openNovel({ "I/Faro": ["Nadie subía ya al faro."], "I/Mar": ["Olas."], "II/Viento": ["Sopla."] });
  useWorkspace.getState().setSecurityOpen(true);
  show(
    <ProjectContext value={novel.controller}>
      <SecurityDialog />
    </ProjectContext>,
  );
  return novel;
}

test("the author says where copies go and how many stay; an emptied number says nothing", async () => {
  const { outside } = await openSafety();
  await expect.element(safety.getByRole("alert")).toHaveTextContent("todo está en un solo lugar");
  await safety.getByRole("button", { name: "Elegir carpeta de copias…" }).click();
  await expect.element(safety.getByText("/copias")).toBeVisible();
  // The button that chose the folder is gone by now, and the keyboard must have moved on to the
  // one that makes a copy.
  await expect.element(safety.getByRole("button", { name: "Hacer una copia ahora" })).toHaveFocus();
  const choose = outside.failing("chooseBackupFolder", "La carpeta de copias no puede estar dentro del proyecto.");
  await safety.getByRole("button", { name: "Cambiar carpeta…" }).click();
  await expect.element(safety.getByRole("alert")).toHaveTextContent("no puede estar dentro del proyecto");
  choose();
  await safety.getByRole("combobox", { name: "Copiar cada" }).selectOptions("60 minutos");
  const keep = safety.getByRole("spinbutton", { name: "Copias que se conservan" });
  // Tab leaves the field after each value. The emptied field and 0 are both below 1 and must send
  // nothing, so 25 is the one count that reaches the settings.
  for (const typed of ["", "0", "25"]) {
    await keep.fill(typed);
    await userEvent.tab();
  }
  await expect.element(keep).toHaveValue(25);
  // Compares the whole list of calls, so an extra call for the emptied field or for 0 would fail
  // here.
  expect(outside.callsOf("setBackupOptions")).toEqual([[{ intervalMinutes: 60 }], [{ keep: 25 }]]);
  await safety.getByRole("button", { name: "Hacer una copia ahora" }).click();
  await expect.element(safety.getByText("Última copia:")).toBeVisible();
  await expect.element(safety.getByRole("button", { name: "Hacer una copia ahora" })).toHaveFocus();

  await safety.getByRole("combobox", { name: "Qué exportar" }).selectOptions("II");
  await safety.getByRole("button", { name: "Exportar a Word…" }).click();
  // Book "II" holds the single scene "Viento" with the text "Sopla.", hence one scene and one
  // word.
  await expect.element(safety.getByText("Listo: 1 escena, 1 palabra.")).toBeVisible();
});

test("scenes come back from a copy, in their place or beside today's", async () => {
  const { controller, getState, idOf, outside, savedTextOf } = await openSafety();
  await controller.security.chooseFolder();
  await controller.security.backupNow();
  // The order matters: the copy is made first, then another device shortens "Faro" from five words
  // to three and "Viento" goes to the trash. That gives one changed scene and one missing one.
  const faro = await outside.otherDevice().loadDocument(idOf("Faro"));
  await outside.otherDevice().saveDocument({ ...faro, content: docFrom("Nadie subía ya") }, faro.rev);
  controller.trash(idOf("Viento"));

  await safety.getByRole("button", { name: "Recuperar de una copia…" }).click();
  // "Mar" is the same as in the copy, so the filter set at the start leaves it out. The five words
  // of "Faro" are those of the copy, not the three of today.
  await expect.element(list).toHaveTextContent(/^Faro \(5 palabras\).*cambió.*Viento.*ya no está$/);
  await inRecovery(/^Faro/).click();
  await expect.element(recovery.getByText("Al restaurar: vuelven 2 palabras")).toBeVisible();
  await inRecovery("Restaurar esta escena").click();
  await inRecovery("Sí, restaurar").click();
  await expect.element(recovery.getByText("Listo: «Faro» restaurada.")).toBeVisible();
  expect(await savedTextOf("Faro")).toBe("Nadie subía ya al faro.");
  // Once restored, "Faro" counts as the same and drops out of the list, which now starts with
  // "Viento".
  await expect.element(list).toHaveTextContent(/^Viento/);

  await inRecovery(/^Viento/).click();
  await expect.element(recovery.getByText("Sopla.")).toBeVisible();
  await inRecovery("Traer como escena nueva").click();
  await expect.element(recovery.getByText("Listo: quedó como escena nueva")).toBeVisible();
  expect(getState().manifest?.binder.some(({ title }) => title === "Viento (recuperada)")).toBe(true);

  // All scenes have to be shown first, because "Mar" has not changed and would stay hidden under
  // the starting filter. The search then spans the folder "I" and the title.
  await recovery.getByRole("combobox", { name: "Mostrar" }).selectOptions("Todas");
  await recovery.getByRole("textbox", { name: "Buscar una escena" }).fill("i mar");
  await expect.element(list).toHaveTextContent(/^Mar .* igual a hoy$/);
  await userEvent.keyboard("{Escape}"); // only for the upper one
  await expect.element(recovery).not.toBeInTheDocument();
  await expect.element(safety).toBeVisible();
});

test("a disk with the copies that is not there is not called empty", async () => {
  const { controller, outside } = await openSafety();
  await controller.security.chooseFolder();
  outside.failing("listBackupCopies", "No se puede leer la carpeta de copias.");
  await safety.getByRole("button", { name: "Recuperar de una copia…" }).click();
  // The alert must carry the message of the failure itself, not the text for a list without
  // copies.
  await expect.element(recovery.getByRole("alert")).toHaveTextContent("No se puede leer la carpeta de copias.");
});
