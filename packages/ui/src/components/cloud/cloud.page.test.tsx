/*
 * Drives the header, the account dialog and the conflict dialog in a browser page, with a cloud
 * host whose methods each test replaces as it needs. `showCloudNovel` puts the novel on the page,
 * and `becomes` then sets the cloud status. What is set in one call doesn't carry over to the
 * next, so `becomes({})` goes back to the usual status. The tests find things by role and Spanish
 * text, then check what is seen or what the mocks were called with.
 */
import {
  type Board,
  type CloudHost,
  type CloudProjectSummary,
  docFrom,
  newBoard,
  newDocumentRecord,
  type SyncConflict,
  type SyncResult,
  toFileText,
} from "@marlevo/core";
import { resizeWindow } from "@marlevo/kit/testing";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { showCloudNovel } from "./showCloudNovel.fixture";

/**
 * A string matches any part of the name, so "Nube" also finds "Nube ✓"; tests that mean the bare
 * word ask for `exact`.
 */
const button = (name: string | RegExp) => page.getByRole("button", { name });
const account = page.getByRole("dialog", { name: "Cuenta y nube de Tindra" });
const conflicts = page.getByRole("dialog", { name: "Resolver conflictos" });
const enabled = account.getByRole("checkbox", { name: "Sincronizar este proyecto con la nube" });

test("the header says how the sync stands, and a banner what waits for the author", async () => {
  const { becomes } = await showCloudNovel({ cloudListConflicts: async () => [] });
  const full = "1 archivo no se subió: assets/mapa.png";
  // Each row holds a status, the header button's text and the banner, or null for none. Conflicts
  // go before the state: with 2 of them the button counts them even while syncing. A message,
  // where there is one, replaces the standard text: in the banner for a full quota, on the button
  // during a sync.
  for (const [sync, text, banner] of [
    [
      { state: "syncing", conflictCount: 2 },
      "Conflictos (2)",
      "cambios distintos entre este equipo y la nube en 2 archivos.",
    ],
    [{ state: "quota-exceeded", conflictCount: 1 }, "Conflictos (1)", "la nube en 1 archivo."],
    [{ state: "quota-exceeded", message: full }, "Nube (revisar)", full],
    [{ state: "quota-exceeded" }, "Nube (revisar)", "Alcanzaste tu cuota de nube."],
    [{ state: "offline" }, "Nube (sin red)", null],
    [{ state: "syncing", message: "Sincronizando 3/8…" }, "Sincronizando 3/8…", null],
    [{ state: "idle" }, "Nube ✓", null],
  ] as const) {
    becomes({ sync });
    await expect.element(button(text)).toBeVisible();
    // Where no banner is due, the pattern covers the banners of the other rows, so one left over
    // from an earlier status fails the test.
    const shown = page.getByText(banner ?? /cambios distintos|cuota de nube|no se subió/);
    if (banner) await expect.element(shown).toBeVisible();
    else await expect.element(shown).not.toBeInTheDocument();
  }
  becomes({ sync: { conflictCount: 1 } });
  await button("Conflictos (1)").click();
  await expect.element(conflicts).toBeVisible();
  // Closes the dialog, so that the header can be clicked again.
  await userEvent.keyboard("{Escape}");
  becomes({ projectSyncEnabled: false });
  await page.getByRole("button", { name: "Nube", exact: true }).click();
  await expect.element(account).toBeVisible();
});

test("who comes back to the window gets what other computers have sent", async () => {
  const look = vi.fn(async () => {});
  await showCloudNovel({ cloudLookForNews: look });
  // Sent by hand, as the test window doesn't really lose and regain the focus.
  window.dispatchEvent(new Event("focus"));
  // Checked without waiting, so the listener has to call the host within the event itself.
  expect(look).toHaveBeenCalledOnce();
});

test("every button of the header has its place, however wide the window is", async () => {
  const { becomes, controller, idOf } = await showCloudNovel({});
  await controller.select(idOf("La libreta"));
  // A long progress text makes the header as crowded as it gets in this test.
  becomes({ sync: { state: "syncing", message: "Sincronizando 105/411…" } });
  // Waits for the button that comes with the selected scene; measuring earlier would miss it.
  await expect.element(button(/^Maquetar «/)).toBeVisible();
  // Measures the header's buttons and selects, leaving out buttons inside a select, and reports
  // whether one sticks out sideways or two overlap.
  const mislaid = (width: number) => {
    const boxes = Array.from(document.querySelectorAll("header button:not(select *), header select"), (each) =>
      each.getBoundingClientRect(),
    );
    const isOut = boxes.some(({ left, right }) => left < 0 || right > width);
    // Compares each box with those after it, so each pair is tested once. The comparisons are
    // strict: a box ending at 100 and one starting at 100 touch but don't overlap.
    const isCovered = boxes.some((a, i) =>
      boxes.slice(i + 1).some((b) => a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom),
    );
    return { width, isOut, isCovered };
  };
  // The pairs 919/920 and 1339/1340 look at both sides of a single pixel step.
  for (const width of [480, 800, 919, 920, 1200, 1339, 1340]) {
    await resizeWindow(width, 700);
    // Polled, because the layout may need a moment after resizing. The width is part of the
    // result, so a failure names it.
    await expect.poll(() => mislaid(width)).toEqual({ width, isOut: false, isCovered: false });
  }
});

test("a computer that knows no cloud says so, and offers nothing that would need it", async () => {
  const { becomes } = await showCloudNovel({});
  becomes({ isConfigured: false, signedIn: false, projectSyncEnabled: false });
  await page.getByRole("button", { name: "Nube", exact: true }).click();
  await expect.element(account).toHaveTextContent("no tiene configurado el servicio de la nube");
  // `elements()` doesn't wait, so this has to follow the line above, which does; before the dialog
  // was there it would pass for nothing.
  expect(account.getByRole("textbox").elements()).toEqual([]);
  // Once the first dialog is gone, the search for a dialog without a name below can only mean the
  // new one.
  await userEvent.keyboard("{Escape}");
  await button("Miradela").click();
  await expect.element(page.getByRole("dialog")).toHaveTextContent("no tiene configurado el servicio de la nube");
});

test("a book that went up to another account goes up to this one only when the author says so", async () => {
  // `becomes` is declared on the next line; that works because the mock reads it only when called.
  const cloudSetProjectEnabled = vi.fn(async () => becomes({}));
  const { becomes } = await showCloudNovel({ cloudSetProjectEnabled });
  becomes({ projectSyncEnabled: false, isOfOtherAccount: true });
  await page.getByRole("button", { name: "Nube", exact: true }).click();
  await enabled.click();
  await account.getByRole("button", { name: "Cancelar" }).click();
  // Neither the click on the checkbox nor the cancelling may reach the host. The second round
  // gives the other answer.
  expect(cloudSetProjectEnabled).not.toHaveBeenCalled();
  await enabled.click();
  await account.getByRole("button", { name: "Sí, sincronizar con esta cuenta" }).click();
  await expect.element(account.getByRole("status")).toHaveTextContent("Sincronización activada y al día.");
  await expect.element(enabled).toBeChecked();
});

test("a folder that may be somebody else's copy of a book is made one with it, or a book of its own, as the author says", async () => {
  // The manifest id at each call to the host, kept over both rounds; the number of different ids
  // tells how many books there were.
  const ids: (string | undefined)[] = [];
  const { becomes, getState } = await showCloudNovel({
    async cloudSetProjectEnabled(_enabled, isSameBook) {
      const { manifest } = getState();
      ids.push(manifest?.id);
      // The id is pushed first, so `ids[0]` is the book's id at the very first call. "The same
      // book" passes with that id; otherwise the call passes only once the manifest has got a new
      // one.
      if (isSameBook || ids[0] !== manifest?.id) return becomes({});
      throw Object.assign(new Error("Ya está en tu nube."), { name: "UnknownBookError" });
    },
  });
  await button("Nube").click();
  for (const [answer, books] of [
    ["Es el mismo libro", 1],
    ["Es otro libro", 2],
  ] as const) {
    // The first round ended with the sync on; this puts the folder in doubt again for the second
    // answer.
    becomes({ projectSyncEnabled: false, isOfOtherFolder: true });
    await enabled.click();
    await account.getByRole("button", { name: answer }).click();
    await expect.element(account.getByRole("status")).toHaveTextContent("Sincronización activada y al día.");
    await expect.element(account.getByRole("button", { name: answer })).not.toBeInTheDocument();
    // One id after "the same book", two after "another book", since only the second answer may
    // give the project a new id.
    expect(new Set(ids).size).toBe(books);
  }
});

test("an author who writes on in a copy of a synced book hears that the cloud does not get it", async () => {
  const cloudSetProjectEnabled = vi.fn(async (enabled: boolean) => becomes({ projectSyncEnabled: enabled }));
  const { becomes } = await showCloudNovel({ cloudSetProjectEnabled });
  becomes({ projectSyncEnabled: false, isOfOtherFolder: true });
  await button("Sincronizar esta carpeta…").click();
  await account.getByRole("button", { name: "Es el mismo libro" }).click();
  // The second `true` is `isSameBook`: the author's answer has to arrive along with the switch.
  expect(cloudSetProjectEnabled.mock.lastCall).toEqual([true, true]);
  await userEvent.keyboard("{Escape}");
  // Brings the banner back, so that its other button can be tried.
  becomes({ projectSyncEnabled: false, isOfOtherFolder: true });
  await button("Dejarla aparte").click();
  await expect.element(button("Dejarla aparte")).not.toBeInTheDocument();
  // Leaving the folder apart turns the sync off, with no word about which book it is.
  expect(cloudSetProjectEnabled.mock.lastCall).toEqual([false]);
});

test("a book whose folder is gone from this computer comes down again only when the author says so", async () => {
  // `StoredProjects` knows this error by its name and shows its message as the question.
  const gone = Object.assign(new Error("Este libro estaba en «/libros»."), { name: "LostFolderError" });
  // Fails once, then answers null, so the second pull ends without opening a project.
  const cloudPullProject = vi.fn<CloudHost["cloudPullProject"]>().mockRejectedValueOnce(gone).mockResolvedValue(null);
  // `deletedAt` has to be null, or the list would leave the book out.
  const stored = { projectId: "faro", title: "Faro", deletedAt: null } as CloudProjectSummary;
  await showCloudNovel({ cloudListProjects: async () => [stored], cloudPullProject });
  await button("Nube").click();
  await account.getByRole("button", { name: "Descargar / Abrir «Faro»" }).click();
  await expect.element(account.getByText("Este libro estaba en «/libros».")).toBeVisible();
  await account.getByRole("button", { name: "Descargar de nuevo" }).click();
  // The last argument is `isAgain`, which only the yes to the question sets.
  await expect.poll(() => cloudPullProject.mock.lastCall).toEqual(["faro", "Faro", true]);
});

test("the author reads what came of a sync, once", async () => {
  // A sync in which nothing happened; each row below lays its own differences over it.
  const result = { pushedRecords: [], pulledRecords: [], pushedAssets: [], pulledAssets: [], blocked: [] };
  const blocked = [{ relPath: "assets/mapa.png", reason: "asset-too-large", detail: "" }] as const;
  const cloudSyncNow = vi.fn<() => Promise<SyncResult | null>>();
  const { becomes } = await showCloudNovel({ cloudSyncNow });
  await button("Nube").click();
  // Each row holds the role, the text, the host's answer and the status. The count adds up both
  // directions and both kinds: 2 pushed records and 1 pulled asset make "3 archivos".
  for (const [role, text, answer, sync] of [
    ["status", "Sincronización al día.", {}, {}],
    ["status", "Sincronización al día (1 archivo actualizado).", { pulledRecords: ["a"] }, {}],
    [
      "status",
      "Sincronización al día (3 archivos actualizados).",
      { pushedRecords: ["a", "b"], pulledAssets: ["c"] },
      {},
    ],
    ["alert", "1 archivo superó el límite", { blocked }, {}],
    ["alert", "Se encontraron 2 conflictos.", {}, { state: "conflict", conflictCount: 2 }],
    ["alert", "Sin conexión.", null, { state: "offline", message: "Sin conexión." }],
  ] as const) {
    cloudSyncNow.mockImplementation(async () => {
      // The status changes before the answer arrives, so the conflict count and the offline
      // message are there when the outcome is told.
      becomes({ sync });
      // A null answer stays null, as the offline row needs; any other is filled up from `result`.
      return answer && ({ ...result, ...answer } as unknown as SyncResult);
    });
    await button("Sincronizar ahora").click();
    await expect.element(account.getByRole(role).filter({ hasText: text })).toBeVisible();
    // The same text could come from the status and from the outcome of the click; it may stand in
    // the dialog only once.
    expect(account.getByText(text).elements()).toHaveLength(1);
  }
});

test("the last sentence goes along with a sync, and with the first one", async () => {
  const sent: string[] = [];
  // Reads the saved text at the moment the host is called. A sync that started before the save
  // would put the older sentence in the list.
  const send = async () => void sent.push(await novel.savedTextOf("La libreta"));
  const novel = await showCloudNovel({
    cloudSyncNow: () => send().then(() => null),
    cloudSetProjectEnabled: () => send().then(() => novel.becomes({})),
  });
  await novel.controller.select(novel.idOf("La libreta"));
  await button("Nube").click();
  novel.type("Nadie subía.");
  await button("Sincronizar ahora").click();
  await expect.element(account.getByText("Sincronización al día.")).toBeVisible();
  // Turned off, so that the next click on the checkbox switches the sync on and takes the second
  // path to the host.
  novel.becomes({ projectSyncEnabled: false });
  novel.type("Nadie subía ya.");
  await enabled.click();
  await expect.element(account.getByText("Sincronización activada y al día.")).toBeVisible();
  expect(sent).toEqual(["Nadie subía.", "Nadie subía ya."]);
});

test("a project that closes slowly says whether the cloud or the disk keeps it", async () => {
  const { becomes, outside } = await showCloudNovel({});
  // Holds `closeProject` back until `release` is called, so the waiting dialog stays long enough
  // to be read.
  const release = outside.holding("closeProject");
  becomes({ sync: { state: "syncing" } });
  await button("Proyectos").click();
  const waiting = page.getByRole("alertdialog", { name: "Todo está guardado" });
  await expect.element(waiting).toHaveTextContent("Solo falta subir lo último a la nube");
  // No longer syncing while the closing still hangs: the text has to change from the cloud to the
  // backup.
  becomes({});
  await expect.element(waiting).toHaveTextContent("Solo falta terminar la copia de seguridad");
  release();
  await expect.element(waiting).not.toBeInTheDocument();
});

test("a damaged scene and a note are settled without a comparison, and a choice that fails leaves both texts there", async () => {
  const scene = toFileText(newDocumentRecord("faro", docFrom("Nadie subía.")));
  const conflict = { localRev: 2, cloudRev: 3, localUpdatedAt: "", cloudUpdatedAt: "", cloudDeviceId: "portátil" };
  // Both cloud payloads are a lone "{", which isn't valid JSON, so there is nothing to compare
  // with. Only the scene has a `nodeId`.
  const waiting = [
    { ...conflict, id: "a", kind: "doc", relPath: "docs/faro.json", nodeId: "faro", title: "El faro" },
    { ...conflict, id: "b", kind: "note", relPath: "notes/n.json", title: "notes/n.json" },
  ].map((each) => ({ ...each, localPayload: each.kind === "doc" ? scene : '{"text":"Revisar"}', cloudPayload: "{" }));
  const cloudResolveConflict = vi
    .fn()
    .mockRejectedValueOnce(new Error("Esa versión está dañada. Quedate con la otra."));
  const { becomes } = await showCloudNovel({
    // A new array for each load, because the test later takes items out of `waiting` itself.
    cloudListConflicts: async () => [...waiting] as unknown as SyncConflict[],
    cloudResolveConflict,
  });
  becomes({ sync: { conflictCount: 2 } });
  await button("Ver diferencias y elegir").click();
  // Looks at paragraphs only, since the buttons of the list carry the names too.
  const shown = (name: string) => conflicts.getByRole("paragraph").filter({ hasText: name });
  await expect.element(shown("El faro")).toBeVisible();
  await conflicts.getByRole("button", { name: "Quedarme con la nube" }).click();
  await expect.element(conflicts.getByRole("alert")).toHaveTextContent("Esa versión está dañada.");
  // The note goes by its text, "Revisar", and not by its title, which is just the path.
  await conflicts.getByRole("button", { name: /^Revisar/ }).click();
  await expect.element(shown("Revisar")).toBeVisible();
  // Keeping both is offered for conflicts of kind "doc" only.
  expect(conflicts.getByRole("button", { name: "Conservar ambas" }).elements()).toEqual([]);

  // From here on a choice succeeds and removes its conflict, so the reload that follows finds one
  // fewer.
  cloudResolveConflict.mockImplementation(async (id) => {
    waiting.splice(
      waiting.findIndex((each) => each.id === id),
      1,
    );
    // Without a `createdCopyNodeId` the message is about a winner and not about two kept versions.
    return { resolvedPath: "" };
  });
  await conflicts.getByRole("button", { name: "Quedarme con este equipo" }).click();
  // A note has no versions, so the message points to the copy in the folder.
  await expect
    .element(conflicts.getByRole("status"))
    .toHaveTextContent("para «Revisar» (con respaldo de la nube en la carpeta");
  // The picked note is gone, so the dialog falls back to the first conflict left, the scene whose
  // choice failed before.
  await expect.element(shown("El faro")).toBeVisible();
});

test("of a diagram the author reads the words of both, and that the other computer has deleted it", async () => {
  const board = (names: readonly string[], more: Partial<Board> = {}) =>
    toFileText({ ...newBoard("tree", "Familia"), data: { nodes: names.map((label) => ({ label })) }, ...more });
  const conflict = { kind: "board", localUpdatedAt: "", cloudUpdatedAt: "", cloudDeviceId: "", title: "lore/a.json" };
  // Three cases: one name differs on each side, the cloud's board is deleted, and both sides have
  // the same words.
  const waiting = [
    { ...conflict, id: "a", localPayload: board(["Ana", "Bruno"]), cloudPayload: board(["Ana", "Inés"]) },
    { ...conflict, id: "b", localPayload: board(["Eva"]), cloudPayload: board(["Eva"], { deletedAt: "2026-03-01" }) },
    { ...conflict, id: "c", localPayload: board(["Eva"]), cloudPayload: board(["Eva"]) },
  ].map((each) => ({ ...each, relPath: each.title }));
  const { becomes } = await showCloudNovel({ cloudListConflicts: async () => waiting as unknown as SyncConflict[] });
  becomes({ sync: { conflictCount: 3 } });
  await button("Ver diferencias y elegir").click();
  const texts = conflicts.getByRole("tabpanel");
  // The two parts run together as "BrunoSolo" because text content puts no space between elements.
  await expect.element(texts).toHaveTextContent("Solo en este equipo: BrunoSolo en la nube: Inés");
  // The three boards share a name, so they are told apart by position, counted from 0; the first
  // is shown without a click.
  await conflicts.getByRole("button", { name: "Familia" }).nth(1).click();
  // "Eva" is in both payloads, yet counts as only here, because the cloud's board is deleted.
  await expect.element(texts).toHaveTextContent(/eliminada.*Solo en este equipo: Eva/);
  await conflicts.getByRole("button", { name: "Familia" }).nth(2).click();
  await expect.element(texts).toHaveTextContent("Cambia lo que está dibujado");
});

test("what is wrong with a name or password is said under its field, and no link is sent before the author says so", async () => {
  const cloudSignInEmail = vi.fn(async () => becomes({}));
  const cloudSendPasswordReset = vi.fn(async () => {});
  const { becomes } = await showCloudNovel({ cloudSignInEmail, cloudSendPasswordReset });
  becomes({ signedIn: false });
  await page.getByRole("button", { name: "Nube", exact: true }).click();
  const email = account.getByRole("textbox", { name: "Correo electrónico" });
  // Has no @, and the password is still empty, so a single Enter has to bring up both errors.
  await email.fill("ana");
  await userEvent.keyboard("{Enter}");
  await expect.element(account.getByText("Un correo se escribe así")).toBeVisible();
  await expect.element(account.getByText("Escribí tu contraseña.")).toBeVisible();
  await email.fill("ana@faro.es");
  await account.getByRole("button", { name: "¿Olvidaste" }).click();
  // Pressed right after the question appears, this mustn't count as a yes.
  await userEvent.keyboard("{Enter}");
  // Gathers the calls of both mocks: so far neither the faulty submit nor the question may have
  // sent anything.
  expect([cloudSignInEmail, cloudSendPasswordReset].flatMap(({ mock }) => mock.calls)).toEqual([]);
  // Four characters, fewer than a new account needs, but logging in has to accept them.
  await account.getByLabelText("Contraseña").fill("faro");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => cloudSignInEmail.mock.calls).toEqual([["ana@faro.es", "faro"]]);
});
