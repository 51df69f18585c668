/*
 * Follows a project from the start of the application to its closing: which one opens by itself,
 * at which scene, and how the day's words are counted on the way. A restart is a second controller
 * on the same host, so it knows just what the host and the stubbed localStorage have kept. Time is
 * faked, and each test moves it on by hand to let delayed saves, retries and counts happen.
 */
import { docFrom, findNode, wordsToday } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createMemoryHost } from "../host/memoryHost";
import { createProjectController } from "./createProjectController";
import { openNovel } from "./openNovel.fixture";
import { manuscriptTotal } from "./project/wordCounts";
import { takeWriteFocus } from "./writeFocus";
import { rememberCaret, savedCaretSpot } from "./writingPositions";

beforeEach(() => {
  // Noon in local time, far from midnight, so the day changes just where a test sets the clock.
  // Months count from 0, so 2 is March.
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
  const stored = new Map<string, string>();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test("the application opens the last project at the last scene written in", async () => {
  const { host, controller, getState, idOf } = await openNovel();
  // The caret is what marks Marea baja as the scene to come back to; the test never selects it.
  rememberCaret(getState().manifest?.id ?? "", idOf("Marea baja"), { block: 0, offset: 3 }, true);
  const open = [idOf("Manuscrito"), idOf("El invierno")];
  await controller.closeProject();
  await host.outside.addNovel("Archivada");
  // The list has the newest first, so the project just added leads it. Once archived it must be
  // passed over, and the next start opens the other one.
  const [archived, last] = await host.recentProjects();
  await host.archiveProject(archived?.path ?? "", true);

  const next = createProjectController(host);
  await next.init({ autoOpenLast: true });
  // Lets the timers run that are due at once; the clock itself stays where it is.
  await vi.advanceTimersByTimeAsync(0);
  const state = next.store.getState();
  expect(state).toMatchObject({ screen: "project", busy: false, notice: null, recents: [{ path: last?.path }, {}] });
  expect(findNode(state.manifest?.binder ?? [], state.editing?.nodeId ?? "").title).toBe("Marea baja");
  expect([...state.expanded].sort()).toEqual(open.sort());
  expect(takeWriteFocus()).toBe(true);
});

test("after a project was duplicated, the next start goes on in the project itself", async () => {
  const { host, controller, getState } = await openNovel();
  const path = getState().recents[0]?.path ?? "";
  await controller.closeProject();
  // The faked clock stands still by itself. This second sets the duplicate apart in time from the
  // project closed before.
  await vi.advanceTimersByTimeAsync(1000);
  await controller.duplicateProject(path);
  // The duplicate leads the list, so the next start can't simply open the first entry.
  expect(getState().recents.map((project) => project.path === path)).toEqual([false, true]);

  const next = createProjectController(host);
  await next.init({ autoOpenLast: true });
  await vi.advanceTimersByTimeAsync(0);
  expect(next.store.getState().recents[0]?.path).toBe(path);
});

test("after a crash the author goes on where the last save left off, and the day's words are those written", async () => {
  const { host, controller, getState, idOf } = await openNovel({ "I/Uno": ["uno"], "I/Dos": ["dos"] });
  const [{ id = "" } = {}, path = ""] = [getState().manifest ?? undefined, getState().recents[0]?.path];
  // Setting the goal fixes the day's baseline at the words there are now: one in each scene, 2 in
  // all.
  controller.setDailyGoal("500");
  // Dos is remembered first, so that the later save of Uno has to replace it as the place to go
  // on.
  rememberCaret(id, idOf("Dos"), { block: 0, offset: 0 }, true);
  await vi.advanceTimersByTimeAsync(100);
  await controller.select(idOf("Uno"));
  const content = docFrom("uno y dos más");
  const caret = { block: 0, offset: 5 };
  controller.documentChanged(
    getState().editing?.loadKey ?? 0,
    () => content,
    4,
    () => caret,
  );
  // Long enough for the scene to be saved, but not for the manifest. The first controller is then
  // left without closing, which is the crash.
  await vi.advanceTimersByTimeAsync(900); // the outline with its counts comes later

  const next = createProjectController(host);
  await next.openRecent(path);
  await vi.advanceTimersByTimeAsync(0);
  const state = next.store.getState();
  expect(state.editing?.nodeId).toBe(idOf("Uno"));
  expect(savedCaretSpot(id, idOf("Uno"))).toEqual(caret);
  // Uno now has 4 words and Dos 1, so 5 less the baseline of 2 makes 3. Opening Dos afterwards
  // must not change that.
  expect(wordsToday(state.manifest?.goals, manuscriptTotal(state))).toBe(3);
  await next.select(idOf("Dos"));
  expect(wordsToday(state.manifest?.goals, manuscriptTotal(next.store.getState()))).toBe(3);
});

test("start-up is quiet: an archived project stays closed, and so does one that may not be opened any more", async () => {
  const { host, controller } = await openNovel();
  await controller.closeProject();
  await host.archiveProject((await host.recentProjects())[0]?.path ?? "", true);
  const second = createProjectController(host);
  await second.init({ autoOpenLast: true });

  const empty = createMemoryHost();
  const third = createProjectController(empty);
  const starting = third.init({ autoOpenLast: true });
  // Timers are moved on before init is awaited, because it waits between its attempts and would
  // otherwise not end.
  await vi.advanceTimersByTimeAsync(2500);
  await starting;
  await vi.advanceTimersByTimeAsync(0);
  // With no project in the host, the list is asked for three times and one opening is tried; the
  // home screen then shows neither a notice nor a prompt.
  expect(empty.outside.callsOf("recentProjects")).toHaveLength(3);
  expect(empty.outside.callsOf("openProject")).toHaveLength(1);
  for (const { store } of [second, third]) {
    expect(store.getState()).toMatchObject({ screen: "home", busy: false, notice: null, lockPrompt: null });
  }
});

test("a project that the author closes while the application still starts stays closed", async () => {
  const controller = createProjectController(createMemoryHost());
  const starting = controller.init({ autoOpenLast: true }); // it waits for a list that may come late
  // Created and closed while init is still waiting. The project is in the list by the time the
  // wait ends, so init must notice that the author has been at work and leave it closed.
  await controller.createProject("El faro");
  await controller.closeProject();
  await vi.advanceTimersByTimeAsync(2500);
  await starting;
  await vi.advanceTimersByTimeAsync(0);
  expect(controller.store.getState()).toMatchObject({ screen: "home", recents: [{ title: "El faro" }] });
});

test("a project open elsewhere is taken over only when the author says so, and the one on screen is not lost to it", async () => {
  const { outside, controller, getState } = await openNovel();
  const path = await outside.addNovel("Prestada");
  await controller.openRecent(getState().recents[0]?.path ?? "");
  const borrowed = outside.otherDevice(path);
  // The other device now holds the project, so opening it here leads to a prompt, and El faro
  // stays on screen.
  await borrowed.open();
  await controller.openRecent(path);
  expect(getState()).toMatchObject({ manifest: { title: "El faro" }, lockPrompt: { path }, notice: null });
  // The rename and the settle show that El faro can still be saved after the refused opening.
  controller.rename(getState().manifest?.binder.at(-1)?.id ?? "", "Se sigue guardando");
  expect(await controller.settle()).toBe(true);
  await controller.confirmTakeOver();
  expect(getState()).toMatchObject({ manifest: { title: "Prestada" }, lockPrompt: null, busy: false });
});

test("scenes that no one has counted are counted behind, and the first words after midnight are today's", async () => {
  const scenes = Object.fromEntries(Array.from({ length: 30 }, (_, i) => [`I/Escena ${i}`, ["una dos tres"]]));
  const { host, outside, controller, getState, idOf, type } = await openNovel(scenes);
  const other = outside.otherDevice();
  const { rev, ...manifest } = await other.getManifest();
  // Takes the word count off each node and saves the manifest from the other device, so that the
  // project opens with 30 scenes to count.
  const binder = manifest.binder.map(({ words: _, ...node }) => node);
  await other.saveManifest({ ...manifest, rev, binder }, rev);
  await controller.openRecent(getState().recents[0]?.path ?? "");
  expect(getState().wordsPending).toBe(30);
  const saves = outside.callsOf("saveManifest").length;
  await vi.runAllTimersAsync();
  expect(getState().wordsPending).toBe(0);
  // Thirty counts end in two saves of the manifest, not one for each scene.
  expect(outside.callsOf("saveManifest").length - saves).toBe(2);

  controller.setDailyGoal("500");
  // 30 scenes of 3 words make the baseline of 90.
  expect(getState().manifest?.goals).toEqual({ dailyWords: 500, day: { date: "2026-03-01", baseline: 90 } });
  await controller.select(idOf("Escena 0"));
  type("una dos tres cuatro");
  // One minute past midnight. The fourth word brought the total to 91 the day before, so 91 is the
  // new baseline and the fifth word is the first of the new day.
  vi.setSystemTime(new Date(2026, 2, 2, 0, 1));
  type("una dos tres cuatro cinco");
  expect(getState().manifest?.goals?.day).toEqual({ date: "2026-03-02", baseline: 91 });
  await controller.closeProject();
  // One call in the whole test: opening the same project again further up made none.
  expect(host.outside.callsOf("closeProject")).toHaveLength(1);
});
