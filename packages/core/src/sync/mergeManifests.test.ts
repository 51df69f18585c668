import { expect, test } from "vitest";
import type { Binder } from "../binder/binderNode";
import { createNode } from "../binder/createNode";
import { findNode, findRoot } from "../binder/lookups";
import { moveNode } from "../binder/moveNode";
import { setNodeInfo } from "../binder/nodeInfo";
import { binderFrom, outlineOf, withFields } from "../binder/outlineText.fixture";
import { renameNode } from "../binder/renameNode";
import { trashNode } from "../binder/trash";
import { dice } from "../record/dice";
import { createMeta, touch } from "../record/entityMeta";
import { docFrom } from "../scene/docFrom";
import { withLostScenes } from "../store/lostScenes";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { ProjectManifest } from "../store/records";
import { mergeManifests } from "./mergeManifests";

const ten = new Date("2026-03-01T10:00:00.000Z");
const fivePast = new Date("2026-03-01T10:05:00.000Z");
const noon = new Date("2026-03-01T12:00:00.000Z");

const shared = binderFrom("I(a b) II(c)");

type Edit = (manifest: ProjectManifest) => ProjectManifest;

test.each<[string, Edit, Edit, string]>([
  ["scenes made on either device stay", add("x", "I"), add("y", "II"), "I(a b x) II(c y)"],
  [
    "a new name and a move of the same scene both hold",
    rename("a", "A", ten),
    move("a", "II", fivePast),
    "I(b) II(A c)",
  ],
  ["of two moves the later one holds", move("a", "II", fivePast), move("a", "manuscript", ten), "I(b) II(a c)"],
  [
    "of two names the later one holds, whoever saved more often",
    rename("a", "A", fivePast),
    often("a", ten),
    "I(A b) II(c)",
  ],
  ["another folder counts for more than a place", move("a", "II", ten), place("a", "I", 1, fivePast), "I(b) II(a c)"],
  ["writing on after the scene was thrown away keeps it", trash("a", ten), rename("a", "A", fivePast), "I(A b) II(c)"],
  ["throwing a scene away after it was changed takes it", trash("a", fivePast), rename("a", "A", ten), "I(b) II(c)"],
  [
    "a folder thrown away elsewhere comes back with the scene added to it",
    trash("I", ten),
    add("x", "I"),
    "I(x) II(c)",
  ],
  ["two folders moved into each other stay in the book", move("I", "II", ten), move("II", "I", ten), "I(II(c) a b)"],
])("%s", (_rule, here, there, outline) => {
  const base = manifest();
  const [local, cloud] = [here(base), there(base)];
  expect(outlineOf(mergeManifests({ base, local, cloud, now: noon }).merged.binder)).toBe(outline);
  expect(outlineOf(mergeManifests({ base, local: cloud, cloud: local, now: noon }).merged.binder)).toBe(outline);
});

test("fichas stay in their section, and one that is thrown away after its folder stays in the trash", () => {
  const bible = findRoot(shared, "bible").id;
  const base = edit((binder) => withFields(withFields(binder, "I", { parentId: bible }), "II", { parentId: bible }))(
    manifest(),
  );
  const fichasOf = ({ binder }: ProjectManifest) => outlineOf(binder, bible);
  const merge = (local: ProjectManifest, cloud: ProjectManifest) =>
    mergeManifests({ base, local, cloud: { ...cloud, rev: 9 }, now: noon }).merged;

  expect(fichasOf(merge(move("I", "II", ten)(base), move("II", "I", ten)(base)))).toBe("I(II(c) a b)");
  const kept = merge(trash("I", ten)(base), rename("a", "A", fivePast)(base));
  expect(fichasOf(kept)).toBe("I(A) II(c)");
  const later = new Date("2026-03-01T11:00:00.000Z");
  expect(fichasOf(merge(trash("I", later)(base), kept))).toBe("II(c)");
});

test("a scene that is written on stays, whatever the clocks say, and one that nobody touched stays in the trash", () => {
  const base = manifest();
  const local = rename("b", "B", ten)(base);
  const cloud = { ...trash("a", noon)(base), rev: 9 };
  for (const known of [base, null]) {
    const { merged } = mergeManifests({ base: known, local, cloud, writtenOn: new Set(["a"]) });
    expect(outlineOf(merged.binder)).toBe("I(a B) II(c)");
    expect(findNode(merged.binder, "a").updatedAt).toBe(noon.toISOString()); // a third computer may know the deletion alone
  }
  const slow = trash("a", new Date("2025-03-01T10:00:00.000Z"))(base);
  expect(outlineOf(mergeManifests({ base: null, local, cloud: slow }).merged.binder)).toBe("I(B) II(c)");
});

test("what two devices wrote about a scene stays when both sent it in one moment, or nobody knows what they came from", () => {
  const describe = (synopsis: string, at: Date) =>
    edit((binder) => setNodeInfo(binder, "a", { synopsis }, at))(manifest());
  const [local, cloud] = [describe("Sube.", ten), move("a", "II", fivePast)(describe("Baja.", noon))];
  for (const base of [describe("Espera.", fivePast), null]) {
    const { merged } = mergeManifests({ base, local, cloud });
    expect(findNode(merged.binder, "a")).toMatchObject({ parentId: "II", synopsis: "Baja.\n\nSube." });
  }
});

test("a scene that comes back because another device wrote in it is not thrown away again by the window that still lacks it", () => {
  const base = manifest();
  const window = trash("a", noon)(base);
  const cloud = { ...rename("b", "B", ten)(base), rev: 9 };
  const { merged } = mergeManifests({ base, local: window, cloud, writtenOn: new Set(["a"]) });
  expect(outlineOf(merged.binder)).toBe("I(a B) II(c)");
  expect(mergeManifests({ base: window, local: window, cloud: merged }).merged).toBe(merged);
});

test("a ficha whose text came before its outline goes where it belongs, also when the author has changed it meanwhile", () => {
  const bible = findRoot(shared, "bible").id;
  const ficha = createNode(shared, { kind: "text", title: "Ana", parentId: bible }, ten);
  const { id } = ficha.node;
  const text = newDocumentRecord(id, docFrom("Es alta."), fivePast);
  const found = withLostScenes(manifest(), [text], [], new Date("2025-03-01T10:00:00.000Z")); // on a clock a year behind
  const changed = setNodeInfo(found.binder, id, { status: "Lista", synopsis: "Vive sola." }, noon);
  const described = setNodeInfo(ficha.binder, id, { synopsis: "La farera." }, ten);
  const [there, here] = [manifest({ binder: described }), manifest({ binder: changed })];
  for (const [local, cloud] of [
    [here, there],
    [there, here],
  ] as const) {
    const { binder } = mergeManifests({ base: manifest(), local, cloud }).merged;
    expect([outlineOf(binder), outlineOf(binder, bible)]).toEqual(["I(a b) II(c)", "Ana"]);
    expect(findNode(binder, id)).toMatchObject({ status: "Lista", synopsis: "La farera.\n\nVive sola." });
  }
});

const faro = { id: "c-faro", name: "Faros", singular: "Faro", fields: ["Altura"] };
const barco = { ...faro, id: "c-barco", name: "Barcos" };

test.each<[string, Partial<ProjectManifest>, Partial<ProjectManifest>, Partial<ProjectManifest>, object]>([
  ["title and author", {}, { title: "Mar" }, { author: "Ana" }, { title: "Mar", author: "Ana" }],
  [
    "the daily goal, while the other began a new day",
    { goals: { dailyWords: 300 } },
    { goals: { dailyWords: 500 } },
    { goals: { dailyWords: 300, day: { date: "2026-03-01", baseline: 9 } } },
    { goals: { dailyWords: 500, day: { date: "2026-03-01", baseline: 9 } } },
  ],
  [
    "kinds of fichas",
    {},
    { lore: { custom: [faro], hidden: ["maps"] } },
    { lore: { custom: [barco], hidden: [] } },
    { lore: { custom: expect.arrayContaining([faro, barco]), hidden: ["maps"] } },
  ],
  [
    "a kind that one took out and the other left alone",
    { lore: { custom: [faro, barco], hidden: [] } },
    { lore: { custom: [barco], hidden: [] } },
    { lore: { custom: [faro, { ...barco, fields: ["Eslora"] }], hidden: [] } },
    { lore: { custom: [{ ...barco, fields: ["Eslora"] }], hidden: [] } },
  ],
])("both devices' changes of the book hold: %s", (_what, before, here, there, merged) => {
  const base = manifest(before);
  const [local, cloud] = [
    { ...base, ...here, rev: 9 },
    { ...base, ...there, rev: 3, updatedAt: fivePast.toISOString() },
  ];
  expect(mergeManifests({ base, local, cloud }).merged).toMatchObject(merged);
  expect(mergeManifests({ base, local: cloud, cloud: local }).merged).toMatchObject(merged);
});

test("two synopses are joined by paragraphs, and where both wrote in one, both stay", () => {
  const base = describe("a", "Ana llega.\n\nLlueve.", ten)(manifest());
  const local = describe("a", "Ana llega de noche.\n\nLlueve.", ten)(base);
  const cloud = describe("a", "Ana llega.\n\nLlueve y truena.", fivePast)(base);
  const { merged } = mergeManifests({ base, local, cloud });
  expect(findNode(merged.binder, "a").synopsis).toBe("Ana llega de noche.\n\nLlueve y truena.");
});

test("two scenes added last on two devices keep the order in which they were seen together", () => {
  const base = manifest();
  const [here, there] = [add("x", "I")(base), add("y", "I")(base)];
  const seen = { ...mergeManifests({ base, local: here, cloud: there }).merged, rev: 9 };
  expect(outlineOf(seen.binder)).toBe("I(a b x y) II(c)");
  const { merged } = mergeManifests({ base: there, local: rename("c", "C", noon)(there), cloud: seen });
  expect(outlineOf(merged.binder)).toBe("I(a b x y) II(C)");
});

test("an outline that only the cloud has changed is taken as it is", () => {
  const base = manifest();
  const cloud = { ...rename("a", "A", ten)(base), rev: base.rev + 1 };
  expect(mergeManifests({ base, local: base, cloud }).merged).toBe(cloud);
});

test("an outline that was sent in the same moment, and has not seen what was agreed on, undoes none of it", () => {
  const agreed = touch(rename("a", "A", fivePast)(manifest()));
  const cloud = { ...rename("b", "B", ten)(manifest()), rev: agreed.rev + 3 };
  const { merged } = mergeManifests({ base: agreed, local: agreed, cloud });
  expect(outlineOf(merged.binder)).toBe("I(A B) II(c)");
});

test("without a common past a node is taken whole, and gets a revision above both", () => {
  const [title, order] = [
    withFields(shared, "a", { title: "A", rev: 7 }),
    withFields(shared, "a", { order: 1, rev: 5 }),
  ];
  const local = manifest({ binder: withFields(title, "b", { words: 10, rev: 3 }), title: "Local", rev: 9 });
  const deletedAt = ten.toISOString();
  const cloud = manifest({ binder: withFields(order, "b", { words: 12, rev: 4 }), title: "Nube", rev: 12, deletedAt });
  const { merged } = mergeManifests({ base: null, local: { ...local, goals: { dailyWords: 500 } }, cloud, now: noon });
  expect(findNode(merged.binder, "a")).toMatchObject({ title: "A", order: findNode(shared, "a").order, rev: 8 });
  expect(findNode(merged.binder, "b")).toMatchObject({ words: 12, rev: 4 });
  expect(merged).toMatchObject({ title: "Nube", rev: 13, deletedAt: null, createdAt: local.createdAt });
  expect(merged).not.toHaveProperty("goals");
  expect(mergeManifests({ base: null, local, cloud: { ...cloud, rev: 9 } }).merged.title).toBe("Local");
});

/** What can be changed, how, and how it reads. */
const SLOTS: readonly (readonly [(value: string, now: Date) => Edit, (manifest: ProjectManifest) => unknown])[] = [
  ...["a", "b", "c"].flatMap((id) => [
    [
      (value: string, now: Date) => rename(id, value, now),
      ({ binder }: ProjectManifest) => findNode(binder, id).title,
    ] as const,
    [
      (value: string, now: Date) => describe(id, value, now),
      ({ binder }: ProjectManifest) => findNode(binder, id).synopsis,
    ] as const,
    [
      (value: string, now: Date) => move(id, ["I", "II", "manuscript"][Number(value) % 3] ?? "", now),
      ({ binder }: ProjectManifest) => findNode(binder, id).parentId,
    ] as const,
  ]),
  [(title) => (manifest) => ({ ...manifest, title }), ({ title }) => title],
  [(value) => (manifest) => ({ ...manifest, goals: { dailyWords: Number(value) } }), ({ goals }) => goals?.dailyWords],
];

interface Change {
  readonly slot: number;
  readonly value: unknown;
  /** The changes that stood on the computer where this one was made. */
  readonly seen: ReadonlySet<Change>;
}

test.each([1, 2, 3, 4, 5])(
  "three computers in any order: nothing comes back that somebody has replaced (%i)",
  (seed) => {
    const roll = dice(seed);
    const first = manifest();
    const computers = [0, 1, 2].map(() => ({ manifest: first, base: first, seen: new Set<Change>() }));
    let cloud = { manifest: first, seen: new Set<Change>() };
    let minutes = 0;

    function sync(computer: (typeof computers)[number]): void {
      const { base, manifest: local } = computer;
      const sides = { base, local, cloud: cloud.manifest, now: new Date(minutes * 60_000) };
      const agreed = cloud.manifest === base ? local : mergeManifests(sides).merged;
      const seen = new Set([...cloud.seen, ...computer.seen]);
      cloud = { manifest: agreed, seen };
      Object.assign(computer, { manifest: agreed, base: agreed, seen });
    }

    const changes: Change[] = [];
    for (let step = 0; step < 300; step++) {
      const computer = computers[roll(3)] as (typeof computers)[number];
      const now = new Date(++minutes * 60_000);
      const slot = roll(SLOTS.length);
      const [change, read] = SLOTS[slot] ?? [];
      if (roll(3) === 0) sync(computer);
      else if (change && read) {
        computer.manifest = touch(change(`${step}`, now)(computer.manifest), now);
        const made = { slot, value: read(computer.manifest), seen: computer.seen };
        changes.push(made);
        computer.seen = new Set([...computer.seen, made]);
      }
    }
    for (const computer of [...computers, ...computers]) sync(computer);

    for (const computer of computers) expect(computer.manifest).toBe(cloud.manifest);
    for (const [slot, [, read]] of SLOTS.entries()) {
      const own = changes.filter((change) => change.slot === slot);
      const last = own.filter((change) => !own.some(({ seen }) => seen.has(change))).map(({ value }) => value);
      const value = read(cloud.manifest);
      const isSynopsis = slot % 3 === 1 && slot < 9;
      if (isSynopsis) expect(`${value}`.split("\n\n").toSorted()).toEqual(last.toSorted());
      else expect(last).toContain(value);
    }
  },
);

function manifest(fields: Partial<ProjectManifest> = {}): ProjectManifest {
  return { ...createMeta(ten, "project"), title: "", language: "es", binder: shared, ...fields };
}

function edit(change: (binder: Binder) => Binder): Edit {
  return (manifest) => ({ ...manifest, binder: change(manifest.binder) });
}

function add(title: string, parentId: string): Edit {
  const { node } = createNode(shared, { kind: "text", title, parentId }, fivePast);
  return edit((binder) => [...binder, node]);
}

function rename(id: string, title: string, at: Date): Edit {
  return edit((binder) => renameNode(binder, id, title, at));
}

/** Each new name is a save of its own. */
function often(id: string, at: Date): Edit {
  return (manifest) => ["x", "y", "z"].reduce((changed, title) => rename(id, title, at)(changed), manifest);
}

function describe(id: string, synopsis: string, at: Date): Edit {
  return edit((binder) => setNodeInfo(binder, id, { synopsis }, at));
}

function move(id: string, folder: string, at: Date): Edit {
  return place(id, folder, 0, at);
}

function place(id: string, folder: string, index: number, at: Date): Edit {
  return edit((binder) => {
    const parentId = folder === "manuscript" ? findRoot(binder, folder).id : folder;
    return moveNode(binder, id, parentId, index, at);
  });
}

function trash(id: string, at: Date): Edit {
  return edit((binder) => trashNode(binder, id, at));
}
