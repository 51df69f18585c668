import { expect, test } from "vitest";
import { createApprovedFolders, normalizeApprovedPath } from "./approvedFolders";

test("a project folder counts when it was chosen in a dialog or was opened lately", async () => {
  let recent = [{ path: "/libros/faro.marlevo", title: "Faro", openedAt: "" }];
  const folders = createApprovedFolders(async () => recent);
  folders.approveProject("/libros/mar.marlevo/");

  await expect(folders.assertApprovedProjectPath("/libros/mar.marlevo")).resolves.toBe("/libros/mar.marlevo");
  await folders.assertApprovedProjectPath("/libros/faro.marlevo");
  recent = [];
  await folders.assertApprovedProjectPath("/libros/faro.marlevo");
  await expect(folders.assertApprovedProjectPath("/libros/Faro.marlevo")).rejects.toThrow("no autorizada");
  expect(() => folders.assertApprovedImportFolder("/libros/faro.marlevo")).toThrow("no autorizada");
});

test("a backslash separates folders on Windows only", () => {
  expect(normalizeApprovedPath("C:\\libros\\faro\\", "win32")).toBe("C:/libros/faro");
  expect(normalizeApprovedPath("/libros/a\\b/", "linux")).toBe("/libros/a\\b");
});
