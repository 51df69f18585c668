/** What is left of a scene whose file was cut off: the text up to the cut, for it comes last. null when there is none. */
export function readFirstPiece(file: string): unknown {
  const [written = ""] = file.split("\0", 1); // some disks fill what they lost with zeros
  try {
    return JSON.parse(upToLastText(written.replace(/\uFFFD$/, ""))); // half a letter
  } catch {
    return null;
  }
}

/** Ends the file after the last text or the last whole node in it. */
function upToLastText(file: string): string {
  const open: ("}" | "]" | "nodes]")[] = [];
  const closing = () => open.toReversed().join("").replaceAll("nodes", "");
  let end = 0;
  let ending = "";
  for (const { 0: token, 1: list, 2: text, 3: quote = "", index } of file.matchAll(TOKENS)) {
    if (list) open.push(list === "[" ? "]" : "nodes]");
    else if (text) [end, ending] = [index + token.length - quote.length, `"${closing()}`];
    else if (token === "{") open.push("}");
    else if (token === "}" || token === "]") {
      open.pop();
      if (open.at(-1) === "nodes]") [end, ending] = [index + 1, closing()];
    }
  }
  return file.slice(0, end) + ending;
}

/** Brackets and strings, of which the last may lack its end. Only lists of nodes and their texts are told apart. */
const TOKENS = /((?:"content":\s*)?\[)|("text":\s*)?"[^"\\]*(?:\\.[^"\\]*)*("|\\?$)|[\]{}]/gs;
