import "./Dot.css";
import { type Tone, toneInk } from "./tone";

/** Leads a row that has nothing to open. With a tone it is larger, and its hint says in words what the colour means. */
export function Dot({ tone, hint }: { readonly tone?: Tone | undefined; readonly hint?: string | undefined }) {
  if (!tone) return <span className="mlv-dot" />;
  return <span className="mlv-dot mlv-dot--tone" title={hint} style={{ "--tone": toneInk(tone) }} />;
}
