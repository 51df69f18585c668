import { expect, test } from "vitest";
import type { BinderNode } from "./binderNode";
import { corkContainers, filterByStatus, filterByTag, filterByText, sortNodes } from "./corkboard";
import { findNode, findRoot } from "./lookups";
import { bookColorOf, type NodeInfoPatch, setNodeInfo } from "./nodeInfo";
import { binderFrom, withFields } from "./outlineText.fixture";
import { statusChoices, statusesPresent, statusTone } from "./statuses";
import { usedTags } from "./tags";
import { trashNode } from "./trash";

test.each<[NodeInfoPatch, Partial<BinderNode>]>([
  [{ synopsis: " Uno \t dos \r\n\r\n\r\n\r\n tres " }, { synopsis: "Uno dos\n\ntres" }],
  [{ synopsis: "a".repeat(1200) }, { synopsis: "a".repeat(1000) }],
  [{ synopsis: " \n " }, { synopsis: undefined }],
  [{ status: ` En\n${"revisión".repeat(9)}` }, { status: "En revisiónrevisiónrevisiónrev" }],
  [{ tags: ["Amor ", "amor", "", "Viaje"] }, { tags: ["Amor", "Viaje"] }],
  [{ tags: Array.from({ length: 14 }, (_, i) => `t${i}`) }, { tags: Array.from({ length: 12 }, (_, i) => `t${i}`) }],
  [
    { goal: "1.500", synopsis: undefined },
    { goal: 1500, synopsis: "x" },
  ],
  [{ goal: "0" }, { goal: undefined }],
  [{ loreKind: "place" }, { loreKind: "place" }],
  [{ loreKind: "vehicle" }, { loreKind: "vehicle" }],
  [{ loreKind: "nothing known" }, { loreKind: undefined }],
  [
    { color: "teal", image: "asset" },
    { color: undefined, image: "asset" },
  ],
])("what the author types is cleaned (%#)", (patch, info) => {
  const old = {
    synopsis: "x",
    status: "x",
    tags: ["x"],
    goal: 1,
    loreKind: "event",
    image: "x",
    color: "clay",
  } as const;
  const binder = withFields(binderFrom("a"), "a", old);
  expect(findNode(setNodeInfo(binder, "a", patch, new Date(), ["vehicle"]), "a")).toMatchObject({
    ...old,
    ...info,
    rev: 2,
  });
});

test("information that stays the same is no edit", () => {
  const binder = withFields(binderFrom("a"), "a", { status: "Idea", tags: ["Amor"] });
  expect(setNodeInfo(binder, "a", { status: " Idea ", tags: ["Amor"], synopsis: "", goal: "" })).toBe(binder);
});

test("only folders carry a colour, and all below them belong to it", () => {
  const binder = setNodeInfo(binderFrom("I(II(a)) b"), "I", { color: "violet" });
  expect(["a", "I", "b", "nobody"].map((id) => bookColorOf(binder, id))).toEqual(["violet", "violet", null, null]);
  expect(findNode(setNodeInfo(binder, "I", { color: "pink" }), "I").color).toBeUndefined();
});

test("statuses and tags in use are offered in one spelling", () => {
  const binder = trashNode(
    [
      { status: "borrador", tags: ["viaje", "Ámbar"] },
      { status: "Pendiente", tags: ["Viaje", "zorro"] },
      { status: "Borrado", tags: ["gone"] },
    ].reduce((each, info, i) => setNodeInfo(each, `s${i}`, info), binderFrom("s0 s1 s2")),
    "s2",
  );
  expect(statusChoices(binder)).toEqual(["Idea", "Borrador", "En revisión", "Final", "Pendiente"]);
  expect(usedTags(binder)).toEqual(["Ámbar", "viaje", "zorro"]);
  expect(["En Revision", "FINAL", "Revisado", undefined].map(statusTone)).toEqual(["review", "final", null, null]);
});

test("the corkboard opens living folders only", () => {
  const binder = trashNode(binderFrom("I(II() a) III(IV())"), "III");
  const paths = corkContainers(binder).map((folder) => folder.path.join(" / "));
  expect(paths).toEqual(["Manuscrito", "Manuscrito / I", "Manuscrito / I / II", "Biblia", "Notas", "Investigación"]);
  expect(corkContainers(binder)[0]?.id).toBe(findRoot(binder, "manuscript").id);
});

test("cards are filtered without case and accents", () => {
  const cards = nodes([
    { title: "1", status: "Borrador", tags: ["Dragón"] },
    { title: "2", status: "borrador", synopsis: "Los dragones duermen" },
    { title: "Dragón" },
  ]);
  expect(titles(filterByStatus(cards, "BORRADOR"))).toBe("1 2");
  expect(titles(filterByStatus(cards, ""))).toBe("Dragón");
  expect(filterByStatus(cards, null)).toBe(cards);
  expect(titles(filterByTag(cards, "dragon"))).toBe("1");
  expect(titles(filterByText(cards, " dragon "))).toBe("1 2 Dragón");
  expect(titles(filterByText(cards, "borrador"))).toBe("");
  expect(statusesPresent(cards)).toEqual(["Borrador"]);
});

test("nodes without a value are sorted last both ways, and equal ones keep their order", () => {
  const rows = nodes([
    { title: "Capítulo 10", words: 5 },
    { title: "capitulo 2" },
    { title: "Árbol", words: 0 },
    { title: "arbol", words: 5 },
  ]);
  expect(titles(sortNodes(rows, "title"))).toBe("Árbol arbol capitulo 2 Capítulo 10");
  expect(titles(sortNodes(rows, "words"))).toBe("Árbol Capítulo 10 arbol capitulo 2");
  expect(titles(sortNodes(rows, "words", "desc"))).toBe("Capítulo 10 arbol Árbol capitulo 2");
});

function nodes(fields: readonly Partial<BinderNode>[]): readonly BinderNode[] {
  return fields.flatMap((each) =>
    binderFrom("a")
      .slice(-1)
      .map((node) => ({ ...node, ...each })),
  );
}

function titles(shown: readonly BinderNode[]): string {
  return shown.map((node) => node.title).join(" ");
}
