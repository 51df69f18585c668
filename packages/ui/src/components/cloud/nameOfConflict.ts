import { fieldsOf, type SyncConflict } from "@marlevo/core";
import { t } from "../../i18n/t";

/** As the author calls it. Whatever is no scene comes with its path for a title. */
export function nameOfConflict({ title, relPath, kind, localPayload }: SyncConflict): string {
  if (title !== relPath) return title;
  const { name, title: ownTitle, term, text } = fieldsOf(parsed(localPayload));
  return (
    ([name, ownTitle, term, text].find((each) => typeof each === "string" && each !== "") as string | undefined) ??
    t(`conflicts.kind.${kind}`)
  );
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
