import { chmodSync, existsSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { delimiter, join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Dialogs } from "../shell";
import { zenityDialogs } from "./zenityDialogs";

const WORD = { name: "Documento de Word", extensions: ["docx"] };
const IMAGES = { name: "Imágenes", extensions: ["png", "jpg"] };

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "marlevo-dialogs-"));
  vi.stubEnv("PATH", [folder, process.env.PATH].join(delimiter));
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

/**
 * A dialog program that notes what it is asked and answers in turn; an empty answer cancels.
 * Like the real one on a system without a language, it reads accents only when it is told how they are written.
 */
function authorAnswers(...answers: string[]): void {
  writeFileSync(join(folder, "answers"), answers.map((answer) => `${answer}\n`).join(""));
  const script = `#!/bin/sh
[ "$CHARSET" = UTF-8 ] || exit 255
cd '${folder}'
for arg; do echo "$arg"; done >> asked
answer=$(head -n 1 answers)
sed -i 1d answers
[ -n "$answer" ] && echo "$answer"`;
  writeFileSync(join(folder, "zenity"), script);
  chmodSync(join(folder, "zenity"), 0o755);
}
const asked = () => readFileSync(join(folder, "asked"), "utf8").trim().split("\n").slice(1);

test.each<[string, (dialogs: Dialogs) => Promise<unknown>, string, unknown, string[]]>([
  [
    "a folder, starting inside another",
    (dialogs) => dialogs.pickFolder({ title: 'Elige "aquí"; $(id)', startFolder: "/home/ana/Mis libros" }),
    "/home/ana/El faro",
    "/home/ana/El faro",
    ['--title=Elige "aquí"; $(id)', "--directory", "--filename=/home/ana/Mis libros/"],
  ],
  [
    "several files",
    (dialogs) => dialogs.pickFiles({ title: "Añadir", filter: IMAGES }),
    "/a/uno, dos.png///a/tres|cuatro.JPG",
    ["/a/uno, dos.png", "/a/tres|cuatro.JPG"],
    ["--title=Añadir", "--multiple", "--separator=//", "--file-filter=Imágenes | *.png *.PNG *.jpg *.JPG"],
  ],
  [
    "a file to write, whose name gets its extension",
    (dialogs) => dialogs.saveFile({ title: "Exportar", filter: WORD, proposedPath: "/a/El faro.docx" }),
    "/a/Parte 1. El faro",
    "/a/Parte 1. El faro.docx",
    [
      "--title=Exportar",
      "--save",
      "--confirm-overwrite",
      "--filename=/a/El faro.docx",
      "--file-filter=Documento de Word | *.docx *.DOCX",
    ],
  ],
  [
    "nothing",
    (dialogs) => dialogs.pickFiles({ title: "Añadir", filter: IMAGES }),
    "",
    null,
    ["--title=Añadir", "--multiple", "--separator=//", "--file-filter=Imágenes | *.png *.PNG *.jpg *.JPG"],
  ],
])("the author chooses %s", async (_what, ask, answer, result, args) => {
  authorAnswers(answer);
  expect(await ask(zenityDialogs(folder))).toEqual(result);
  expect(asked()).toEqual(args);
});

test("a name that becomes that of another file by its extension is asked for again", async () => {
  writeFileSync(join(folder, "El faro.docx"), "");
  authorAnswers(join(folder, "El faro"), join(folder, "El faro 2.docx"));
  const path = await zenityDialogs(folder).saveFile({ title: "Exportar", filter: WORD, proposedPath: "/a" });
  expect(path).toBe(join(folder, "El faro 2.docx"));
  expect(asked()).toContain(`--filename=${join(folder, "El faro.docx")}`);
});

test("a dialog that lies behind the window comes forward, and still gives its answer", async () => {
  authorAnswers(folder);
  const [name, answering] = [join(folder, "zenity"), join(folder, "answering")];
  renameSync(name, answering);
  // The first time it only waits, as a dialog does that nobody sees.
  writeFileSync(name, `#!/bin/sh\nmv '${answering}' '${name}'\nexec sleep 60`, { mode: 0o755 });
  const dialogs = zenityDialogs(folder);
  const answer = dialogs.pickFolder({ title: "Elige" });
  await expect.poll(() => existsSync(answering)).toBe(false);
  dialogs.bringForward();
  expect(await answer).toBe(folder);
  expect(asked()).toContain(`--filename=${folder}/`);
});

test("a missing dialog program is named together with its cure", async () => {
  vi.stubEnv("PATH", folder);
  await expect(zenityDialogs(folder).pickFolder({ title: "Elige" })).rejects.toThrow("sudo apt install zenity");
});
