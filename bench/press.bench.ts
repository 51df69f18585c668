import { spawnSync } from "node:child_process";
import { copyFileSync, existsSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { build } from "vite";
import { answerNextDialog } from "../e2e/application";
import { plantQuijote, quijoteChapters } from "./plantQuijote";
import type { PressPage } from "./press/printBook";
import { type Row, timed } from "./row";
import { startOnProject } from "./startOnProject";

declare const press: PressPage; // in the page

/** A whole novel goes to the printer, through the real back end. KEEP_PDF names a file in which to look at it. */
export default async function addRows(row: Row): Promise<void> {
  const { page, folder, path, end } = await startOnPressPage();
  await page.waitForFunction(() => "press" in window);
  await page.evaluate((project) => press.layOut(project), path);
  const pdf = join(folder, "Don Quijote.pdf");
  await row("A novel of 400 scenes as a PDF for the press", () => {
    answerNextDialog(folder, [pdf]);
    return timed(() => page.evaluate(() => press.print({ bleedMm: 3, marks: true })));
  });
  if (process.env.KEEP_PDF) copyFileSync(pdf, process.env.KEEP_PDF);
  await end();
  await addLibreOffice(row);
}

/** The application with a page of its own, that lays books out as its workspace does. */
async function startOnPressPage() {
  const { MARLEVO_PAGE: page = "" } = process.env;
  const outDir = mkdtempSync(join(tmpdir(), "imprenta-"));
  process.env.NODE_ENV = "production"; // like the application's own page, which is much faster than one for developers
  await build({
    root: resolve(import.meta.dirname, "press"),
    configFile: false,
    logLevel: "warn",
    build: { outDir, emptyOutDir: true, chunkSizeWarningLimit: 10_000 },
  });
  for (const file of ["bridge.js", "icon.png"]) copyFileSync(join(page, file), join(outDir, file));
  process.env.MARLEVO_PAGE = outDir;
  const application = await startOnProject(plantQuijote, { archived: true });
  process.env.MARLEVO_PAGE = page;
  return {
    ...application,
    async end() {
      await application.end();
      rmSync(outDir, { recursive: true });
    },
  };
}

/** The same text on the same pages, where it is installed. */
async function addLibreOffice(row: Row): Promise<void> {
  if (spawnSync("soffice", ["--version"]).error) return;
  const folder = mkdtempSync(join(tmpdir(), "imprenta-"));
  writeFileSync(join(folder, "libro.fodt"), asOpenDocument());
  const profile = `-env:UserInstallation=file://${folder}/perfil`;
  const args = [profile, "--headless", "--convert-to", "pdf", "--outdir", folder, join(folder, "libro.fodt")];
  await row("The same made by LibreOffice", () => timed(() => spawnSync("soffice", args)));
  if (!existsSync(join(folder, "libro.pdf"))) throw new Error(`LibreOffice made no PDF of ${folder}/libro.fodt.`);
  if (process.env.KEEP_PDF) copyFileSync(join(folder, "libro.pdf"), `${process.env.KEEP_PDF}.libre.pdf`);
  rmSync(folder, { recursive: true });
}

function asOpenDocument(): string {
  const paragraphs = quijoteChapters().flatMap((chapter) => chapter.paragraphs);
  const escaped = (text: string) => text.replace(/[&<]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  const names = ["office", "text", "style", "fo"].map((name) => {
    const address = name === "fo" ? "xsl-fo-compatible" : name;
    return `xmlns:${name}="urn:oasis:names:tc:opendocument:xmlns:${address}:1.0"`;
  });
  return `<?xml version="1.0" encoding="UTF-8"?>
    <office:document ${names.join(" ")} office:mimetype="application/vnd.oasis.opendocument.text">
    <office:styles><style:default-style style:family="paragraph">
      <style:paragraph-properties fo:text-align="justify" fo:text-indent="5mm" fo:line-height="12.7pt" fo:orphans="2" fo:widows="2"/>
      <style:text-properties fo:font-family="serif" fo:font-size="10.5pt" fo:language="es" fo:country="ES" fo:hyphenate="true"/>
    </style:default-style></office:styles>
    <office:automatic-styles><style:page-layout style:name="pagina"><style:page-layout-properties
      fo:page-width="152.4mm" fo:page-height="228.6mm" fo:margin="19mm"/></style:page-layout></office:automatic-styles>
    <office:master-styles><style:master-page style:name="Standard" style:page-layout-name="pagina"/></office:master-styles>
    <office:body><office:text>${paragraphs.map((text) => `<text:p>${escaped(text)}</text:p>`).join("")}</office:text></office:body>
    </office:document>`;
}
