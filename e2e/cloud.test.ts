/*
 * Three stories drive the built application through an author at the screen, against one in-memory
 * cloud that they all share. Each story signs in with an account of its own, so their books stay
 * apart, but a mishap set on the cloud hits whichever requests come next and must be cleared
 * before a story ends. Which line a computer uses is settled by the environment at the moment it
 * starts. The outcome is read from the screen, and in the last story also straight from the
 * cloud's stored documents.
 */
import { mkdtempSync, renameSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, vi } from "vitest";
import { strVal } from "../src/main/cloud/documentDatabase";
import { type Author, sitDown } from "./author";
import { cloudComputer } from "./cloud/cloudComputer";
import { createStandInCloud } from "./cloud/standInCloud";
import { story } from "./story";

const cloud = createStandInCloud();
/** Each computer has its own line to the cloud, so that one can be cut. */
let home: Awaited<ReturnType<typeof cloud.listen>>;
/**
 * Both lines lead to the same accounts and documents; only the port in the address differs.
 */
let away: typeof home;

// The environment has to be set before a story starts its application, and the first account must
// exist before anyone signs in with it.
beforeAll(async () => {
  [home, away] = [await cloud.listen(), await cloud.listen()];
  connectNextComputer(home.url);
  cloud.accounts.add("ana@example.com", PASSWORD);
});
afterAll(() => {
  // Puts back the variables that connectNextComputer replaced.
  vi.unstubAllEnvs();
  home.close();
  away.close();
});

story(
  "an author goes on with a book at another computer, and keeps both texts of a scene that was written on at each",
  { timeout: 240_000 },
  async ({ author }) => {
    await author.createsProject("El faro");
    await author.addsScene("Marea");
    await author.types("La marea subía.");
    await author.clicks("Nube");
    await signsIn(author, "ana@example.com");
    await author.page.getByLabel("Sincronizar este proyecto con la nube").click();
    await author.sees("Sincronización activada y al día.");
    await author.presses("Escape");
    // The address of a request carries the port it came in by, so this loses what the author sends
    // and lets the traveller's requests through. From here on the two copies of the book drift
    // apart.
    cloud.setMishap(({ url }) => (url.startsWith(home.url) ? { kind: "dropped" } : undefined));

    // The order matters: the traveller's application takes over the environment when it starts, so
    // the other address must be in place before sitDown and the home address put back after it,
    // for whatever starts later.
    connectNextComputer(away.url);
    const folder = mkdtempSync(join(tmpdir(), "portatil-"));
    const traveller = await sitDown(folder);
    connectNextComputer(home.url);
    try {
      await traveller.clicks("Cuenta y Nube");
      await signsIn(traveller, "ana@example.com");
      // The folder is settled before the click that asks for it.
      traveller.willChoose(folder);
      await traveller.clicks("Descargar / Abrir «El faro»");
      await traveller.opensScene("Marea");
      await traveller.presses("Control+End");
      await traveller.types(" Nadie lo vio.");
      await traveller.addsScene("Niebla");
      await traveller.types("Llegó de noche.");
      await traveller.clicks("Nube");
      await traveller.clicks("Sincronizar ahora");
      await traveller.sees("Sincronización al día (");
    } finally {
      // The application has to be gone before its folder is removed. The retries bridge the moment
      // in which the system may still hold files open.
      await traveller.leaves();
      rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
    }

    // The author has not received the traveller's sentence, so both texts now grow from "La marea
    // subía." in different ways.
    await author.opensScene("Marea");
    await author.presses("Control+End");
    await author.types(" El farero dormía.");
    await author.clicks("Nube");
    await author.clicks("Sincronizar ahora");
    await author.sees("Sin conexión. Tus cambios siguen guardados en disco.");
    // Only now does the home line work again, and the next synchronisation meets the newer text in
    // the cloud.
    cloud.setMishap(undefined);
    await author.clicks("Sincronizar ahora");
    // One conflict, not two: "Niebla" was written at one computer only and arrives without a
    // question.
    await author.clicks("Ver diferencias (1)");
    await author.page.getByRole("tab", { name: "Comparar lado a lado" }).click();
    await author.sees("La marea subía. Nadie lo vio.");
    await author.clicks("Conservar ambas");
    await author.sees("No quedan conflictos pendientes.");
    await author.presses("Escape");

    // The author's own text keeps its scene; the cloud's text goes into a new scene beside it,
    // which is read after a restart to show that it reached the disk.
    expect(await author.readsScene()).toEqual(["La marea subía. El farero dormía."]);
    await author.closesAndReopensTheApp();
    await author.opensScene("Marea (versión de la nube)");
    // Polled, because the text may appear a moment after the scene is opened.
    await expect.poll(author.readsScene).toEqual(["La marea subía. Nadie lo vio."]);
    expect(await author.readsOutline()).toEqual(["·Marea", "·Marea (versión de la nube)", "·Niebla"]);
  },
);

story(
  "an author renames and moves a book's folder, and the last sentence is never left behind",
  { timeout: 120_000 },
  async ({ author }) => {
    const folder = await author.createsProject("La isla");
    await author.addsScene("Arena");
    await author.clicks("Nube");
    cloud.accounts.add("luz@example.com", PASSWORD);
    await signsIn(author, "luz@example.com");
    await author.page.getByLabel("Sincronizar este proyecto con la nube").click();
    await author.sees("Sincronización activada y al día.");
    await author.presses("Escape");
    // Cuts both lines, so the sentence typed next can exist only in the folder on disk. A fresh
    // download from the cloud would not contain it, which is how the story tells whether the
    // renamed folder was really found.
    cloud.setMishap(() => ({ kind: "dropped" }));
    await author.opensScene("Arena");
    await author.types("Nadie la pisaba.");
    await author.clicks("Proyectos");
    await author.sees("Elegir carpeta y crear");
    cloud.setMishap(undefined);

    // Renamed while the list of projects is showing, that is, with the book closed.
    const renamed = folder.replace("La isla", "La isla, versión final");
    renameSync(folder, renamed);
    await author.clicks("Nube");
    await author.clicks("Descargar / Abrir «La isla»");
    await expect.poll(author.readsScene).toEqual(["Nadie la pisaba."]);
    await author.sees("Nube ✓");
    await author.clicks("Proyectos");
    await author.sees("Elegir carpeta y crear");

    // After this second move the application does not find the book by itself and asks. The place
    // it names is the renamed one, so opening the book there had updated what it remembers.
    renameSync(renamed, join(author.folder, "La isla.marlevo"));
    await author.clicks("Nube");
    await author.clicks("Descargar / Abrir «La isla»");
    await author.sees(`Este libro estaba en «${renamed}»`);
    author.willChoose(author.folder);
    await author.clicks("Descargar de nuevo"); // it lies right there
    await expect.poll(author.readsScene).toEqual(["Nadie la pisaba."]);
    await author.sees("Nube ✓");
  },
);

story(
  "an author opens an account, shows three chapters to one reader, and takes them back",
  { timeout: 120_000 },
  async ({ author }) => {
    await author.createsProject("La torre");
    for (const title of ["Alba", "Bruma", "Cal", "Diario"]) {
      await author.addsScene(title);
      await author.types(`${title}: empieza así.`);
    }
    await author.clicks("Miradela");
    await author.clicks("Abrir Cuenta y nube");
    await author.page.getByRole("tab", { name: "Crear cuenta" }).click();
    await author.page.getByLabel("Nombre de autor").fill("Eva Mar");
    await fillsIn(author, "eva@example.com");
    await author.clicks("Crear mi cuenta");
    await author.sees("Tu cuenta está creada.");
    await author.clicks("Ya verifiqué");
    // An account made by signing up starts unconfirmed, and the cloud refuses its writes until
    // verify is called, so publishing has to come after this.
    await author.sees("Todavía figura sin verificar.");
    cloud.accounts.verify("eva@example.com");
    await author.clicks("Ya verifiqué");
    await author.sees("¡Correo verificado!");
    await author.presses("Escape");

    await author.clicks("Miradela");
    await author.page.getByLabel("Quiénes pueden leer esta obra").selectOption({ index: 0 });
    // Four chapters less this one make the three that the message below counts.
    await author.page.getByLabel("4. Diario").uncheck();
    await author.clicks("Publicar en La Miradela");
    await author.sees("Obra publicada en modo cerrado (3 capítulos).");
    await author.page.getByRole("tab", { name: "2. Lectores (0)" }).click();
    // Typed with capitals on purpose: the invitation must be stored in small letters, or the exact
    // comparison in chaptersFor would not find it.
    await author.page.getByLabel("Correo electrónico").fill("Lectora@Example.com");
    await author.clicks("Dar permiso");
    await author.sees("Permiso habilitado para lectora@example.com.");
    expect(chaptersFor("lectora@example.com")).toEqual(["Alba", "Bruma", "Cal"]);

    await author.clicks("Cortar acceso a lectora");
    await author.sees("Acceso revocado inmediatamente.");
    // The work is still published here; it is the invitation alone that no longer lets the reader
    // in.
    expect(chaptersFor("lectora@example.com")).toEqual([]);
    await author.page.getByRole("tab", { name: "1. Obra y capítulos" }).click();
    await author.page.getByLabel("Quiénes pueden leer esta obra").selectOption({ index: 3 });
    await author.clicks("Actualizar en La Miradela");
    await author.sees("Obra pausada en privado (retirada del catálogo público).");
  },
);

/**
 * Used only inside functions that run once the whole module is loaded, so it may stand below them.
 * Sign-up refuses fewer than six characters.
 */
const PASSWORD = "marea alta";

/**
 * Changes the environment of the test process itself, so computers already running keep the line
 * they have.
 */
function connectNextComputer(url: string): void {
  for (const [name, value] of Object.entries(cloudComputer(url))) vi.stubEnv(name, value);
}

/**
 * Needs an account that already exists. Waiting for the message keeps the next step from running
 * without a session.
 */
async function signsIn(author: Author, email: string): Promise<void> {
  await fillsIn(author, email);
  await author.clicks("Entrar");
  await author.sees("Sesión iniciada correctamente.");
}

/**
 * Leaves the form unsent, so that signing in and opening an account can share it.
 */
async function fillsIn({ page }: Author, email: string): Promise<void> {
  await page.getByLabel("Correo electrónico").fill(email);
  await page.getByLabel("Contraseña").fill(PASSWORD);
}

/** What the showcase lets this reader open. */
function chaptersFor(reader: string): readonly string[] {
  // Gives the fields of the documents whose path matches, in the order in which they were first
  // stored.
  const stored = (place: RegExp) =>
    Array.from(cloud.documents).flatMap(([path, fields]) => (place.test(path) ? [fields] : []));
  // The pattern takes the work itself and not the documents beneath it. The first match is enough
  // because only one story publishes.
  const [work] = stored(/^works\/[^/]+$/);
  const invitation = stored(/\/invites\//).find(({ email }) => strVal(email) === reader);
  // A private work is closed to everyone, even to a reader whose invitation is still active.
  if (strVal(work?.visibility) === "private" || strVal(invitation?.status) !== "active") return [];
  const chapters = stored(/\/chapters\//).filter(({ deletedAt }) => strVal(deletedAt) === "");
  return chapters.map(({ title }) => strVal(title));
}
