import "@fontsource-variable/inter/opsz.css";
import "@fontsource-variable/inter/opsz-italic.css";
import "@fontsource-variable/newsreader/opsz.css";
import "@fontsource-variable/newsreader/opsz-italic.css";

/** Done when both families can be drawn. The window waits for it once, so that no text changes its face before the author's eyes. */
export async function loadFonts(): Promise<void> {
  const faces = ['13px "Inter Variable"', '16px "Newsreader Variable"', 'italic 16px "Newsreader Variable"'];
  await Promise.all(faces.map((face) => document.fonts.load(face)));
}
