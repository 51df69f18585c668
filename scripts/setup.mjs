import { spawnSync } from "node:child_process";
import { accessSync, constants, existsSync, readFileSync } from "node:fs";
import { delimiter, dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

export const ROOT = dirname(dirname(fileURLToPath(import.meta.url)));

/** Brings whatever this machine still lacks. When nothing is missing it only looks, which takes milliseconds. */
export function setUp() {
  process.chdir(ROOT);
  checkNode();
  checkFolders();
  installPrograms();
  installPackages();
}

/** Many systems bring an older one, with which the build breaks off in words that no author understands. */
function checkNode() {
  const { node } = process.versions;
  const [major, minor] = node.split(".").map(Number);
  if (major > 20 || (major === 20 && minor >= 19)) return;
  stop(`Node.js es demasiado antiguo (${node}). Instala la versión 20.19 o una más nueva: https://nodejs.org`);
}

/** The build reads # and ? as parts of an address, and what was once prepared as root is closed to everyone else. */
function checkFolders() {
  if (/[#?]/.test(ROOT)) {
    stop("La ruta de esta carpeta no puede tener «#» ni «?». Cambia el nombre y vuelve a intentarlo:", `  ${ROOT}`);
  }
  const isClosed = (path) => existsSync(path) && !isAllowed(path, constants.W_OK);
  if (!["dist", "node_modules", "."].some(isClosed)) return;
  stop("Esta carpeta es de otro usuario. Escribe esto y vuelve a intentarlo:", `  sudo chown -R "$USER" "${ROOT}"`);
}

const BROWSERS = ["chromium", "google-chrome", "chromium-browser", "microsoft-edge"];

export function findBrowser() {
  return process.env.MARLEVO_CHROMIUM || BROWSERS.map(findProgram).find(Boolean);
}

const PROGRAMS = [
  { aptPackage: "chromium", isThere: () => Boolean(findBrowser()) },
  { aptPackage: "zenity", isThere: () => Boolean(findProgram("zenity")) },
];

function installPrograms() {
  if (process.platform !== "linux") return;
  const missing = PROGRAMS.filter((program) => !program.isThere()).map((program) => program.aptPackage);
  if (missing.length === 0) return;

  const asRoot = process.getuid() === 0 ? [] : ["sudo", "-n"];
  const mayInstall = findProgram("apt-get") && (asRoot.length === 0 || spawnSync("sudo", ["-n", "true"]).status === 0);
  if (!mayInstall) stop("Falta instalar algo en este equipo. Escribe esto y vuelve a intentarlo:", byHand(missing));

  console.log(`Instalando ${missing.join(", ")}…`);
  const apt = [...asRoot, "env", "DEBIAN_FRONTEND=noninteractive", "apt-get", "-qq"];
  run([...apt, "update"]);
  if (!run([...apt, "install", "-y", "--no-install-recommends", ...missing])) {
    stop("No se pudo instalar. Comprueba la conexión a internet o escribe esto:", byHand(missing));
  }
}

const byHand = (packages) => `  sudo apt install ${packages.join(" ")}`;

function installPackages() {
  const installed = readPackages("node_modules/.package-lock.json");
  const isFirstTime = Object.keys(installed).length === 0;
  if (!isFirstTime && matchesLock(installed)) return;

  console.log(isFirstTime ? "Preparando la aplicación; la primera vez tarda un par de minutos…" : "Actualizando…");
  // After the first time only the differences are fetched: the native package takes a minute to compile.
  const done = run(isFirstTime ? ["npm", "ci"] : ["npm", "install", "--no-save"], compilerCache());
  if (!done) stop("No se pudieron instalar los paquetes. Comprueba la conexión a internet y vuelve a intentarlo.");
}

/** npm notes what it installed in the same shape as the lock. Optional packages may be of another system. */
function matchesLock(installed) {
  return Object.entries(readPackages("package-lock.json")).every(
    ([path, { version, optional }]) =>
      path === "" || installed[path]?.version === version || (optional && !installed[path]),
  );
}

function readPackages(lockFile) {
  return existsSync(lockFile) ? JSON.parse(readFileSync(lockFile, "utf8")).packages : {};
}

function compilerCache() {
  return findProgram("ccache") ? { CC: "ccache gcc", CXX: "ccache g++" } : {};
}

function run([program, ...args], env = {}) {
  const { status } = spawnSync(program, args, {
    stdio: ["ignore", "inherit", "inherit"],
    env: { ...process.env, ...env },
  });
  return status === 0;
}

function findProgram(name) {
  const paths = (process.env.PATH ?? "").split(delimiter).map((folder) => join(folder, name));
  return paths.find((path) => isAllowed(path, constants.X_OK));
}

function isAllowed(path, mode) {
  try {
    accessSync(path, mode);
    return true;
  } catch {
    return false;
  }
}

function stop(...lines) {
  console.error(lines.join("\n"));
  process.exit(1);
}
