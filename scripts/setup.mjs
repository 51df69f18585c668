import "./checkNode.cjs";
import { spawnSync } from "node:child_process";
import { accessSync, constants, existsSync, readFileSync, rmSync, statfsSync } from "node:fs";
import { homedir } from "node:os";
import { delimiter, dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

export const ROOT = dirname(dirname(fileURLToPath(import.meta.url)));

/**
 * Brings whatever this machine still lacks. When nothing is missing it only looks, which takes milliseconds.
 * Who only writes needs no `tools`: the linter, the compiler and what runs the tests are half of all packages.
 */
export function setUp({ tools = true } = {}) {
  process.chdir(ROOT);
  checkFolders();
  installPrograms();
  installPackages(tools);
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

const BROWSERS = JSON.parse(readFileSync(join(ROOT, "src/main/shell/chromium/browsers.json"), "utf8"));

export function findBrowser() {
  return process.env.MARLEVO_CHROMIUM || BROWSERS.map(findProgram).find(Boolean);
}

/** What the window needs, and under which names systems offer it. */
const PROGRAMS = [
  {
    isThere: () => Boolean(findBrowser()),
    packages: ["chromium", "chromium-browser"],
    otherwise: "Google Chrome (https://www.google.com/chrome)",
  },
  { isThere: () => Boolean(findProgram("zenity")), packages: ["zenity"], otherwise: "el programa «zenity»" },
];

function installPrograms() {
  if (process.platform !== "linux") return;
  const missing = () => PROGRAMS.filter((program) => !program.isThere());
  if (missing().length === 0) return;

  const asRoot = process.getuid() === 0 ? [] : ["sudo", "-n"];
  const mayInstall = findProgram("apt-get") && (asRoot.length === 0 || spawnSync("sudo", ["-n", "true"]).status === 0);
  if (mayInstall) {
    const apt = [...asRoot, "env", "DEBIAN_FRONTEND=noninteractive", "apt-get", "-qq"];
    run([...apt, "update"]);
    // One after the other: a package that fails doesn't keep the next one away.
    for (const name of missing().flatMap(offeredPackage)) {
      console.log(`Instalando ${name}…`);
      run([...apt, "install", "-y", "--no-install-recommends", name]);
    }
  }
  const stillMissing = missing();
  if (stillMissing.length > 0) stop("Falta instalar algo en este equipo.", ...installByHand(stillMissing));
}

const INSTALL_COMMANDS = {
  "apt-get": "apt install",
  dnf: "dnf install",
  zypper: "zypper install",
  pacman: "pacman -S",
};

function installByHand(programs) {
  const installer = Object.keys(INSTALL_COMMANDS).find(findProgram);
  const packages = installer ? programs.flatMap(offeredPackage) : [];
  const others = programs.filter((program) => !packages.some((name) => program.packages.includes(name)));
  const lines = others.map(({ otherwise }) => `Instala ${otherwise}.`);
  if (packages.length === 0) return lines;
  return [
    "Escribe esto y vuelve a intentarlo:",
    `  sudo ${INSTALL_COMMANDS[installer]} ${packages.join(" ")}`,
    ...lines,
  ];
}

/** Systems name their packages apart, and apt installs nothing at all when it doesn't know one of the names. */
function offeredPackage({ packages }) {
  if (!findProgram("apt-cache")) return packages.slice(0, 1);
  return packages.filter((name) => spawnSync("apt-cache", ["madison", name]).stdout.length > 0).slice(0, 1);
}

/** The packages, what npm keeps of them in the home folder, and the build. */
const NEEDED_MB = 1000;

function installPackages(needsTools) {
  const installed = readPackages(INSTALLED);
  const isFirstTime = Object.keys(installed).length === 0;
  const withTools = needsTools || Object.values(installed).some(({ dev }) => dev); // once there, they stay
  if (!isFirstTime && matchesLock(installed, withTools)) return;

  const smallDisk = isFirstTime && [ROOT, homedir()].find((folder) => freeMb(folder) < NEEDED_MB);
  if (smallDisk) {
    stop(`Hace falta 1 GB libre en el disco y solo quedan ${freeMb(smallDisk)} MB:`, `  ${smallDisk}`);
  }
  console.log(isFirstTime ? "Preparando la aplicación; la primera vez tarda un par de minutos…" : "Actualizando…");
  // npm itself would ask for each package in vain, which takes a quarter of an hour.
  const look = spawnSync("npm", ["view", "vite", "version", "--fetch-retries=0"], { encoding: "utf8" });
  if (look.status !== 0) stop("No se puede llegar a los paquetes.", CHECK_CONNECTION, reasonOf(look));
  // After the first time only the differences are fetched: the native package takes a minute to compile.
  const order = isFirstTime ? ["ci"] : ["install", "--no-save"];
  const { status, stderr } = spawnSync("npm", [...order, withTools ? "--include=dev" : "--omit=dev"], {
    stdio: ["ignore", "inherit", "pipe"],
    env: { ...process.env, ...compilerCache() },
    encoding: "utf8",
    maxBuffer: Number.POSITIVE_INFINITY,
  });
  // On a full disk npm leaves files cut off and still reports success.
  const isDiskFull = stderr.includes("ENOSPC");
  if (status === 0 && !isDiskFull) return;
  if (isDiskFull) {
    rmSync(INSTALLED, { force: true }); // The next start begins anew.
    stop("El disco se llenó durante la instalación. Haz sitio y vuelve a intentarlo.");
  }
  stop(stderr.trim(), "No se pudieron instalar los paquetes.", CHECK_CONNECTION);
}

export function freeMb(folder) {
  const { bavail, bsize } = statfsSync(folder);
  return Math.floor((bavail * bsize) / 1e6);
}

const CHECK_CONNECTION = "Comprueba la conexión a internet y vuelve a intentarlo.";

/** Here npm notes what it installed. */
const INSTALLED = "node_modules/.package-lock.json";

/** The note has the shape of the lock. Optional packages may be of another system. */
function matchesLock(installed, withTools) {
  return Object.entries(readPackages("package-lock.json")).every(
    ([path, { version, optional, dev, devOptional }]) =>
      path === "" ||
      installed[path]?.version === version ||
      (!installed[path] && (optional || (!withTools && (dev || devOptional)))),
  );
}

/** A company's own certificate, say, which no better connection would mend. */
function reasonOf({ error, stderr }) {
  const [, reason = stderr?.trim()] = /reason: (.+)/.exec(stderr) ?? [];
  return `npm: ${error?.message ?? reason}`;
}

function readPackages(lockFile) {
  return existsSync(lockFile) ? JSON.parse(readFileSync(lockFile, "utf8")).packages : {};
}

function compilerCache() {
  return findProgram("ccache") ? { CC: "ccache gcc", CXX: "ccache g++" } : {};
}

function run([program, ...args]) {
  spawnSync(program, args, { stdio: ["ignore", "inherit", "inherit"] });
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

export function stop(...lines) {
  console.error(lines.join("\n"));
  process.exit(1);
}
