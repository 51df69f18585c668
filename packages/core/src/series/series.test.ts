import { expect, test } from "vitest";
import type { RecentProject } from "../store/session";
import { assignSeries, groupBySeries, moveInSeries, renameSeries } from "./series";

// "Saga: Alba 0, Bruma 5 | Zafiro" is a series with two books and their places, and a loose book.
const books = ["Alba Saga 0", "Bruma Saga 5", "Corzo Saga 9", "Delta Otra 0", "Eco"].map(bookFrom);

function bookFrom(line: string): RecentProject {
  const [title = "", series, place] = line.split(" ");
  const project = { path: `/${title}`, title, openedAt: "" };
  return series ? { ...project, series, ...(place && { seriesOrder: Number(place) }) } : project;
}

function outline(list: readonly RecentProject[]): string {
  const { series, loose } = groupBySeries(list);
  const lines = series.map(
    ({ name, members }) => `${name}: ${members.map((book) => `${book.title} ${book.seriesOrder}`)}`,
  );
  return [...lines, loose.map((book) => book.title).join()].join(" | ");
}

test.each([
  [
    "a book joins last, under the name as the list writes it",
    assignSeries(books, "/Eco", " saga "),
    "Otra: Delta 0 | Saga: Alba 0,Bruma 5,Corzo 9,Eco 10 | ",
  ],
  [
    "a book put in its own series again goes last",
    assignSeries(books, "/Alba", "Saga"),
    "Otra: Delta 0 | Saga: Bruma 5,Corzo 9,Alba 10 | Eco",
  ],
  [
    "a name of spaces takes a book out",
    assignSeries(books, "/Alba", "  "),
    "Otra: Delta 0 | Saga: Bruma 5,Corzo 9 | Alba,Eco",
  ],
  ["a move closes the gaps", moveInSeries(books, "/Alba", 1), "Otra: Delta 0 | Saga: Bruma 0,Alba 1,Corzo 2 | Eco"],
  [
    "a move passes archived books",
    moveInSeries(
      books.map((book) => (book.title === "Bruma" ? { ...book, archived: true } : book)),
      "/Corzo",
      -1,
    ),
    "Otra: Delta 0 | Saga: Corzo 0,Bruma 1,Alba 2 | Eco",
  ],
  [
    "a new spelling reaches every book",
    renameSeries(books, "saga", "Sága"),
    "Otra: Delta 0 | Sága: Alba 0,Bruma 1,Corzo 2 | Eco",
  ],
  [
    "a series joins another behind its books",
    renameSeries(books, "Otra", "saga"),
    "Saga: Alba 0,Bruma 5,Corzo 9,Delta 10 | Eco",
  ],
])("%s", (_rule, list, expected) => expect(outline(list)).toBe(expected));

test("what cannot be done leaves the very same list", () => {
  expect(moveInSeries(books, "/Alba", -1)).toBe(books);
  expect(moveInSeries(books, "/Eco", 1)).toBe(books);
  expect(renameSeries(books, "Nada", "Saga")).toBe(books);
  expect(renameSeries(books, "Saga", " ")).toBe(books);
});

test("numbers in titles count by their value, and books without a place come last", () => {
  const list = ["Tomo10 Saga", "Tomo2 Saga", "Prólogo Saga 3"].map(bookFrom);
  expect(groupBySeries(list).series[0]?.members.map((book) => book.title)).toEqual(["Prólogo", "Tomo2", "Tomo10"]);
});
