import { expect, test } from "vitest";
import { canSyncAdditionalProject, canUploadAssetSize, evaluateQuotaUsage } from "./quota";
import { classifyRecordPath, encodeRecordKey, isExcludedFromSync, isSyncableAssetPath } from "./syncPaths";

test.each([
  ["project.json", "manifest"],
  ["docs/a.json", "doc"],
  ["./docs/a.json", "doc"],
  ["/docs/a.json", "doc"],
  ["docs\\a.json", "doc"],
  ["docs/sub/a.json", "doc"],
  ["lore/a.json", "board"],
  ["assets/abcd.json", "asset-meta"],
  ["snapshots/a/b.json", "snapshot"],
  ["Docs/a.json", null],
  ["docs/../x.json", null],
  ["../project.json", null],
  ["other/project.json", null],
  ["research/a.json", null],
  [".sync-conflicts/x.json", null],
  [".backups/docs/a/1.json", null],
  ["imports/informe-1.json", null],
  ["docs/a.json.0123abcd.tmp", null],
  ["docs/01J0000000000000000000000A.json", "doc"],
  ["docs/01J0000000000000000000000A.sync-conflict-20270101-120000-ABCDEFG.json", null],
])("%s travels as %s", (path, kind) => {
  expect(classifyRecordPath(path)).toBe(kind);
});

test("pictures and fonts travel under their id, and nothing else beside them", () => {
  const paths = ["assets/abcd.PNG", "assets/abc.png", "assets/abcd.bmp", "assets/abcd.json", "assets/../abcd.png"];
  expect(paths.map(isSyncableAssetPath)).toEqual([true, false, false, false, false]);
  expect(["", "..", ".lock", "x.sqlite-wal", ".sync-state.json"].every(isExcludedFromSync)).toBe(true);
  expect(encodeRecordKey("./docs/01HX.json")).toBe("docs%2F01HX%2Ejson");
});

test("an account may be filled to its very limit", () => {
  const quota = { usedBytes: 2_147_483_000, syncedProjectCount: 99 };
  expect(evaluateQuotaUsage(quota, 648)).toMatchObject({ allowed: true, ratio: 1, nearLimit: true, remainingBytes: 0 });
  expect(evaluateQuotaUsage(quota, 649)).toMatchObject({ allowed: false, exceeded: true, nearLimit: false });
  expect(canSyncAdditionalProject(quota)).toBe(true);
  expect(canSyncAdditionalProject({ ...quota, syncedProjectCount: 100 })).toBe(false);
  expect([0, 1, 10_485_760, 10_485_761].map(canUploadAssetSize)).toEqual([false, true, true, false]);
});
