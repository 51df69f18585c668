/** What the forms of a word share, so that «caminaba» and «caminó» count as one. Expects a folded word. */
export function stem(folded: string): string {
  const ending = SUFFIXES.find((suffix) => folded.endsWith(suffix) && folded.length - suffix.length >= 4);
  return ending ? folded.slice(0, -ending.length) : folded;
}

// The first that fits wins, so a longer ending stands before the shorter ones inside it.
const SUFFIXES = `amente mente ciones cion iendo yendo ieron aron aban aba ando ados idos adas idas ado ido ada ida
  ares eres ores es as os ar er ir an en a o e s`.split(/\s+/);
