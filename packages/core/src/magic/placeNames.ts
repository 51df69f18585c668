import type { Genre } from "./genre";
import type { Rng, Weighted } from "./seededRand";

// Names that a Spanish-speaking reader can say aloud.

// biome-ignore format: word lists read better in rows
const STARTS = [
  "Al", "Bel", "Cor", "Dra", "El", "Fen", "Gal", "Hel", "Ir", "Kar", "Lor", "Mor",
  "Nor", "Or", "Pel", "Ros", "Sil", "Tor", "Val", "Var", "Zan", "Ar", "Ten", "Ul",
] as const;
const MIDS = ["a", "e", "i", "o", "an", "en", "ar", "or", "il", "ad", "el", ""] as const;
// biome-ignore format: word lists read better in rows
const ENDS = [
  "dor", "mar", "wen", "heim", "gard", "ria", "nia", "thal",
  "mont", "ford", "vik", "dell", "ren", "cia", "lon", "dar",
] as const;

const PREFIXES = ["Puerto", "Villa", "Fuerte", "Santa", "Piedra", "Río", "Valle", "Monte", "Alto"] as const;

/** What follows a landscape agrees with it: Cerro Nuevo, Sierra Nueva. */
const LANDSCAPES = {
  masculine: ["Monte", "Lago", "Cerro", "Puente", "Campo"],
  feminine: ["Costa", "Sierra", "Bahía"],
} as const;
const FOLLOWERS = {
  masculine: ["del Norte", "del Sur", "Nuevo", "Alto", "Bajo", "del Lago", "de la Costa"],
  feminine: ["del Norte", "del Sur", "Nueva", "Alta", "Baja", "del Lago", "de la Costa"],
} as const;

// biome-ignore format: word lists read better in rows
const SKY = [
  "Vega", "Altaír", "Rigel", "Orión", "Lira", "Titán", "Europa",
  "Calisto", "Ceres", "Helios", "Cronos", "Kepler", "Halley", "Boreal",
] as const;

const SAINTS = {
  San: ["Martín", "Andrés", "Miguel", "Lorenzo", "Julián"],
  Santa: ["Clara", "Elena", "Inés", "Lucía"],
} as const;

const PLACES: Readonly<Record<Genre, readonly Weighted<(rng: Rng) => string>[]>> = {
  fantasy: [
    [invented, 5],
    [(rng) => `${rng.pick(PREFIXES)} ${invented(rng)}`, 3],
  ],
  scifi: [
    [(rng) => `Nova ${rng.pick(SKY)}`, 3],
    [(rng) => `${rng.pick(SKY)}-${rng.int(2, 99)}`, 3],
    [(rng) => `Colonia ${rng.pick(SKY)}`, 2],
    [(rng) => `Estación ${rng.pick(SKY)}`, 2],
  ],
  academy: [
    [invented, 4],
    [(rng) => `Valle ${invented(rng)}`, 2],
    [(rng) => `Torre ${invented(rng)}`, 1],
  ],
  modern: [
    [(rng) => saint(rng).join(" "), 3],
    [landscape, 3],
    [prefixedSaint, 2],
  ],
};

const REGIONS = ["Reino de", "Tierras de", "Marca de"] as const;

/** Drawn again when it can't be said: Ararria, Aladdor. A doubled l or r is fine. */
export function invented(rng: Rng): string {
  const name = rng.pick(STARTS) + rng.pick(MIDS) + rng.pick(ENDS);
  return /(..)\1|([^lr])\2/i.test(name) ? invented(rng) : name;
}

export function placeName(genre: Genre, rng: Rng): string {
  return rng.weighted(PLACES[genre])(rng);
}

export function regionName(genre: Genre, rng: Rng): string {
  switch (genre) {
    case "scifi":
      return `Sector ${rng.pick(SKY)}`;
    case "modern":
      return `Provincia de ${invented(rng)}`;
    case "academy":
      return `Comarca de ${invented(rng)}`;
    case "fantasy":
      return `${rng.pick(REGIONS)} ${invented(rng)}`;
  }
}

/** No two things of a map share a name. There are always many more names than things. */
export function unusedName(taken: ReadonlySet<string>, draw: () => string): string {
  const name = draw();
  return taken.has(name) ? unusedName(taken, draw) : name;
}

function landscape(rng: Rng): string {
  const gender = rng.weighted([
    ["masculine" as const, LANDSCAPES.masculine.length],
    ["feminine" as const, LANDSCAPES.feminine.length],
  ]);
  const name = rng.pick<string>(LANDSCAPES[gender]);
  return `${name} ${rng.pick(FOLLOWERS[gender].filter((follower) => !follower.endsWith(name)))}`;
}

function saint(rng: Rng): readonly [title: "San" | "Santa", name: string] {
  const title = rng.weighted([
    ["San" as const, SAINTS.San.length],
    ["Santa" as const, SAINTS.Santa.length],
  ]);
  return [title, rng.pick<string>(SAINTS[title])];
}

function prefixedSaint(rng: Rng): string {
  const prefix = rng.pick(PREFIXES);
  const [title, name] = saint(rng);
  return `${prefix === "Santa" ? title : prefix} ${name}`;
}
