/** The path as the author knows it: from the chosen folder down. */
export function pathBelow(folder: string, path: string): string {
  const start = folder.endsWith("/") ? folder : `${folder}/`;
  return path.startsWith(start) ? path.slice(start.length) : path;
}
