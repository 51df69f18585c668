import { isRev } from "../record/entityMeta";
import { isFiniteNumber, isRec, isText, isTextList, orAbsent, type Test } from "../record/storedValues";
import { withShortTitle } from "../record/withShortTitle";
import { type Binder, type BinderNode, ROOT_ROLES } from "./binderNode";

/**
 * An outline as a file holds it. A field that doesn't fit gives way to an empty one, and the node stays: its scene hangs on it.
 * Sound nodes come back as they are.
 */
export function readBinder(stored: readonly unknown[]): Binder {
  return stored.flatMap((node) =>
    isRec(node) && isText(node.id) && node.id !== "" ? readNode(withShortTitle(node as Loose)) : [],
  );
}

type Loose = { readonly [Field in keyof BinderNode]: unknown };

function readNode(node: Loose): BinderNode {
  const unfit = FIELDS.filter(([field, test]) => !test(node[field]));
  if (unfit.length === 0) return node as BinderNode;
  return { ...node, ...Object.fromEntries(unfit.map(([field, , instead]) => [field, instead])) } as BinderNode;
}

const FIELDS: readonly (readonly [field: keyof BinderNode, test: Test, instead?: unknown])[] = [
  ["rev", isRev, 1],
  ["updatedAt", isText, ""],
  ["deletedAt", (time) => time === null || isText(time), null],
  ["kind", (kind) => kind === "folder" || kind === "text", "text"],
  ["title", isText, ""],
  ["parentId", (id) => id === null || isText(id), null],
  ["order", isFiniteNumber, 0],
  ["role", orAbsent((role) => ROOT_ROLES.some((known) => known === role))],
  ["words", orAbsent(isFiniteNumber)],
  ["unsentRev", orAbsent(isFiniteNumber)],
  ["synopsis", orAbsent(isText)],
  ["status", orAbsent(isText)],
  ["tags", orAbsent(isTextList)],
  ["goal", orAbsent(isFiniteNumber)],
  ["loreKind", orAbsent(isText)],
  ["image", orAbsent(isText)],
];
