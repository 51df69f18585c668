import { expect, test } from "vitest";
import { type LocalRecord, planSync, type SyncAction, type SyncSides } from "./planSync";
import { ACCOUNT_LIMITS } from "./quota";
import { classifyRecordPath } from "./syncPaths";
import { createEmptySyncState, readSyncState } from "./syncState";

const owner = { projectId: "faro", deviceId: "escritorio", uid: "ana" };
const empty = createEmptySyncState(owner);
const syncedAt = "2026-03-01T10:00:00.000Z";

/** "texto 3": the text "texto" in revision 3. */
function record(relPath: string, spec: string, more: Partial<LocalRecord> = {}): LocalRecord & { deviceId: string } {
  const [sha256 = "", rev = "1"] = spec.split(" ");
  const kind = classifyRecordPath(relPath) ?? "doc";
  const header = { relPath, kind, rev: Number(rev), sha256, updatedAt: syncedAt, deletedAt: null, sizeBytes: 1000 };
  return { ...header, isSound: true, deviceId: "portátil", ...more };
}

function plan(sides: Partial<SyncSides>): readonly SyncAction[] {
  return planSync({
    localRecords: new Map(),
    cloudRecords: new Map(),
    localAssets: new Map(),
    cloudAssets: new Map(),
    state: empty,
    quota: { usedBytes: 0, syncedProjectCount: 1 },
    isNewCloudProject: false,
    ...sides,
  });
}

test.each([
  ["the same text needs nothing, whatever was agreed", "a 2", "a 2", "b 1", "skip-unchanged"],
  ["what only this device has goes up", "a 1", null, null, "push-record"],
  ["what only the cloud has comes down, also when its file was removed here", null, "a 1", "a 1", "pull-record"],
  ["a change made here goes up, even over a higher revision", "b 2", "a 5", "a 5", "push-record"],
  ["a change made elsewhere comes down", "a 1", "b 2", "a 1", "pull-record"],
  ["two changes are for the author to settle", "b 2", "c 2", "a 1", "conflict"],
  ["without a common past every difference is", "a 1", "b 2", null, "conflict"],
  ["a text that cannot follow from ours was written beside it", "b 3", "c 2", "b 3", "conflict"],
])("%s", (_rule, here, there, base, type) => {
  const path = "docs/a.json";
  const [baseSha256 = "", baseRev] = base?.split(" ") ?? [];
  const agreed = { baseSha256, baseRev: Number(baseRev), syncedAt };
  const [action] = plan({
    localRecords: new Map(here ? [[path, record(path, here)]] : []),
    cloudRecords: new Map(there ? [[path, record(path, there)]] : []),
    state: base ? { ...empty, records: { [path]: agreed } } : empty,
  });
  expect(action).toEqual({ type, relPath: path });
});

test("the outline is merged instead, and comes last", () => {
  const localRecords = new Map(["project.json", "docs/a.json"].map((path) => [path, record(path, "a 1")]));
  const cloudRecords = new Map([["project.json", record("project.json", "b 2")]]);
  expect(plan({ localRecords, cloudRecords }).map(({ type }) => type)).toEqual(["push-record", "merge-manifest"]);
});

test("what does not fit stays behind, and the rest goes up", () => {
  const MB = 1_048_576;
  const asset = (relPath: string, sizeBytes: number) => ({ relPath, sizeBytes, sha256: relPath });
  const assets = [asset("assets/aaaa.png", 9 * MB), asset("assets/bbbb.png", 0), asset("assets/cccc.png", 10 * MB + 1)];
  const records = [
    record("docs/a.json", "a", { sizeBytes: 500_000 }),
    record("docs/b.json", "b", { sizeBytes: 750_001 }),
    record("docs/c.json", "c", { isSound: false }),
    record("snapshots/b.json", "d", { sizeBytes: 750_001 }),
  ];
  const actions = plan({
    localAssets: new Map(assets.map((each) => [each.relPath, each])),
    localRecords: new Map(records.map((each) => [each.relPath, each])),
    quota: { usedBytes: ACCOUNT_LIMITS.maxStorageBytes - 5 * MB, syncedProjectCount: 100 },
  });
  expect(actions.map((action) => (action.type === "blocked" ? action.item.reason : action.type))).toEqual([
    "quota-exceeded",
    "asset-too-large",
    "asset-too-large",
    "push-record",
    "record-too-large",
    "record-damaged",
  ]);
  const full = plan({ isNewCloudProject: true, quota: { usedBytes: 0, syncedProjectCount: 100 } });
  expect(full).toMatchObject([{ type: "blocked", item: { relPath: "project.json", reason: "project-limit-reached" } }]);
});

test("a state counts for one project and one account, and damage in it costs only what is damaged", () => {
  const entry = { baseRev: 1, baseSha256: "a", syncedAt };
  const stored = { ...empty, lastSyncedAt: syncedAt, records: { "docs/a.json": entry, "docs/b.json": 7 } };
  expect(readSyncState(stored, owner)).toEqual({ ...stored, records: { "docs/a.json": entry } });
  expect(readSyncState({ ...stored, records: [entry] }, owner).records).toEqual({});
  for (const other of [{ uid: "eva" }, { projectId: "mar" }]) {
    expect(readSyncState(stored, { ...owner, ...other })).toEqual({ ...empty, ...other });
  }
  expect(readSyncState("roto", owner)).toEqual(empty);
});
