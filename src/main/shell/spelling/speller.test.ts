import { beforeAll, describe, expect, test } from "vitest";
import { createSpeller, type Speller } from "./speller";

let speller: Speller;
beforeAll(async () => {
  speller = await createSpeller();
});

const misspelled = (text: string) => speller.misspelled(text.split(" ")).join(" ");

describe("ordinary Spanish", () => {
  test.each([
    ["words the dictionary lacks", "pingüinos Londres calabacín Sofía"],
    ["small and great things", "gatito abuelita amiguitos vocecita cabecita cajoncillo Juanito rarísima"],
    ["verbs with their pronouns", "permítame hagámoslo vámonos llévatelo díjole"],
    ["the forms of vos", "tenés podés vení mirá usá decime fijate contame sentate oíme contámelo Escuchame"],
    ["initials and numerals", "B ADN OTAN XIX XXXVIII"],
    ["joined words", "teórico-práctico gatito-perrito"],
    ["accents that come apart, and hidden hyphens", "cafe\u0301 cami\u00ADno"],
  ])("%s are well spelt", (_what, text) => {
    expect(misspelled(text)).toBe("");
  });

  test.each([
    ["a forgotten accent", "subito ambito permitame vamonos despues"],
    ["an accent too many", "tí fué fuí vió"],
    ["a wrong letter", "murcielgo vicita nesecito MURCIELGO rojo-murcielgo"],
  ])("%s is a mistake", (_what, text) => {
    expect(misspelled(text)).toBe(text);
  });
});

test("a mistake gets at most five corrections, in its own capitals and apostrophes", () => {
  expect(speller.corrections("Murcielgo")).toEqual(["Murciélago"]);
  expect(speller.corrections("Permitame")?.[0]).toBe("Permítame");
  expect(speller.corrections("pinguino")).toEqual(["pingüino"]);
  expect(speller.corrections("haver")).toHaveLength(5);
  expect(speller.corrections("casa")).toBeNull();
  speller.setProjectWords(["d’Arvil"]);
  expect(speller.corrections("d’Arvi")).toContain("d’Arvil");
});

test("names of the project are well spelt while they belong to it", () => {
  speller.setProjectWords(["Aldáren", "Kel-Thar", "d’Arvil", "Luna"]);
  expect(misspelled("Aldáren ALDÁREN Kel-Thar d'Arvil D’ARVIL Luna")).toBe("");
  expect(misspelled("aldáren Kel")).toBe("aldáren Kel");

  // Real words stay good when a character with that name leaves, and a name may come back in another form.
  speller.setProjectWords(["aldáren"]);
  expect(misspelled("luna Luna LUNA Aldáren ALDÁREN")).toBe("");
  expect(misspelled("Kel-Thar d’Arvil")).toBe("Kel-Thar d’Arvil");
});
