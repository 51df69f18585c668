import { fieldsOf, type SyncConflict } from "@marlevo/core";

/** As the author calls it. Whatever is no scene comes with its path for a title. */
export function nameOfConflict({ title, relPath, localPayload }: SyncConflict): string {
  if (title !== relPath) return title;
  const { name, title: ownTitle, term, text } = fieldsOf(parsed(localPayload));
  return (
    ([name, ownTitle, term, text].find((each) => typeof each === "string" && each !== "") as string | undefined) ??
    title
  );
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
