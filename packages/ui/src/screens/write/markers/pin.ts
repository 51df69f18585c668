import type { Editor } from "@tiptap/core";
import type { Transaction } from "@tiptap/pm/state";

/**
 * Saves what a marker stands for and only then puts the marker in, so that it never points to nothing. What the author
 * types meanwhile does not move it away from its place.
 */
export async function pin(
  editor: Editor,
  at: number,
  save: () => Promise<{ readonly id: string } | null>,
  insert: (editor: Editor, id: string, at: number) => boolean,
): Promise<void> {
  let place = at;
  const follow = ({ transaction }: { readonly transaction: Transaction }) => {
    place = transaction.mapping.map(place, -1);
  };
  editor.on("transaction", follow);
  const record = await save();
  editor.off("transaction", follow);
  if (record) insert(editor, record.id, place);
}
