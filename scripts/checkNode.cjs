/** Many systems bring an old Node.js that doesn't even understand the other scripts, so this one is written for it. */
const [major, minor] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node.js es demasiado antiguo (${process.versions.node}).`);
  console.error("Instala la versión 20.19 o una más nueva: https://nodejs.org");
  process.exit(1);
}
