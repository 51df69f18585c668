import "./Snippet.css";

/** What was found, in a snippet. */
export const MARKED = /\u0001([^\u0002]*)\u0002?/;

/** Some text around what was found. Whatever the author wrote stays text. */
export function Snippet({ text }: { readonly text: string }) {
  return text.split(MARKED).map((part, place) =>
    place % 2 === 0 ? (
      part
    ) : (
      // biome-ignore lint/suspicious/noArrayIndexKey: the parts have no other name
      <mark key={place} className="mlv-hit">
        {part}
      </mark>
    ),
  );
}
