/*
 * Runs the folder scan against an in-memory source instead of a disk. One test compares the whole
 * plan for a small tree: order, totals and a reason for each entry left out. The other drives the
 * depth and entry limits past their last allowed value. Reading a file rejects, so a scan that
 * opened one would not go unnoticed.
 */
import { expect, test } from "vitest";
import type { ImportSource, ImportSourceEntry } from "./importSource";
import { scanImportFolder } from "./scanImportFolder";

/** Folders by their path. A name that ends in "/" is a folder, one that ends in "@" a link; a number behind "=" is the size. */
function sourceOf(folders: Readonly<Record<string, readonly string[]>>): ImportSource {
  return {
    async list(path) {
      const names = folders[path];
      // A folder named in its parent but without a key of its own fails to list, as "Cerrada" does
      // below.
      if (!names) throw new Error("EACCES");
      return names.map((text): ImportSourceEntry => {
        const [name = "", size = 1] = text.split("=");
        const kind = name.endsWith("/") ? "directory" : name.endsWith("@") ? "other" : "file";
        return { name: name.replace(/[/@]$/, ""), kind, size: Number(size), mtimeMs: 5 };
      });
    },
    readFile: () => Promise.reject(new Error("Nada se lee.")),
  };
}

test("the plan keeps folders and order, and says why anything is left out", async () => {
  const { rootPath, rootName, files, skipped, totals } = await scanImportFolder(
    sourceOf({
      "/libros/Saga": [
        "Extras/",
        "Cap 10.docx",
        "cap 2.docx",
        "Fotos/",
        "Cerrada/",
        "Notas/",
        "enlace@",
        "README",
        "a.JPG",
      ],
      "/libros/Saga/Extras": ["novela.MD=52428800", "todo.txt=52428801", "~$novela.docx", ".~lock.a.odt#", "a.txt~"],
      "/libros/Saga/Fotos": [".git/", "Thumbs.db"],
      "/libros/Saga/Notas": ["Más/"],
      "/libros/Saga/Notas/Más": ["a.rtf"],
    }),
    "/libros/Saga/",
  );
  expect([rootPath, rootName]).toEqual(["/libros/Saga", "Saga"]);
  expect(files.map((file) => file.relativePath)).toEqual([
    "cap 2.docx",
    "Cap 10.docx",
    "Extras/novela.MD",
    "Notas/Más/a.rtf",
  ]);
  // Three files of 1 byte plus one of 52,428,800. "Notas" counts as a folder though its only file
  // lies deeper, in "Más".
  expect(totals).toEqual({ files: 4, folders: 3, bytes: 52_428_803, byFormat: { docx: 2, md: 1, rtf: 1 } });
  // The 13 characters cut off are "/libros/Saga/". "Fotos" follows its own entries because a
  // folder is found empty only after its walk.
  expect(skipped.map(({ path, reason, extension = "" }) => `${path.slice(13)} ${reason} ${extension}`.trim())).toEqual([
    "a.JPG unsupported-format jpg",
    "Cerrada unreadable",
    "enlace not-regular",
    "Extras/.~lock.a.odt# lock-file",
    "Extras/~$novela.docx lock-file",
    "Extras/a.txt~ lock-file",
    "Extras/todo.txt too-large",
    "Fotos/.git hidden",
    "Fotos/Thumbs.db hidden",
    "Fotos empty-folder",
    "README unsupported-format",
  ]);
});

test("a whole disk chosen by mistake ends somewhere", async () => {
  // The bound "" replaces whatever path is asked for, so each "b" holds another "b".
  const endless: ImportSource = { ...sourceOf({}), list: sourceOf({ "": ["a.txt", "b/"] }).list.bind(null, "") };
  const { totals, skipped } = await scanImportFolder(endless, "/");
  // Depths 0 to 25 give one file each, and the root is not counted as a folder.
  expect(totals).toMatchObject({ files: 26, folders: 25 });
  expect(skipped).toEqual([{ path: `/${"b/".repeat(26)}`.slice(0, -1), reason: "too-deep" }]);

  const names = Array.from({ length: 100_001 }, (_, i) => `${i}.txt`);
  const huge = await scanImportFolder(sourceOf({ "/a": names }), "/a");
  expect(huge.totals.files).toBe(100_000);
  expect(huge.skipped).toEqual([{ path: "/a/100000.txt", reason: "too-many" }]);
});
