/** What is left of an outline whose file was cut off: its whole nodes up to the cut. null when there are none. */
export function readFirstNodes(file: string): unknown {
  const listEnd = file.indexOf("\n  ]", file.indexOf('\n  "binder": ['));
  const end = listEnd < 0 ? file.lastIndexOf(NODE_END) + NODE_END.length : listEnd;
  try {
    return JSON.parse(`${file.slice(0, end)}]}`);
  } catch {
    return null;
  }
}

/** Such files are always set out alike, and no line ends inside a text. */
const NODE_END = "\n    }";
