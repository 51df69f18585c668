import { createMeta } from "../record/entityMeta";
import { type Binder, type BinderNode, ROOT_ROLES, type RootRole } from "./binderNode";
import { ORDER_STEP } from "./order";

export const ROOT_TITLES: Readonly<Record<RootRole, string>> = {
  manuscript: "Manuscrito",
  bible: "Biblia",
  notes: "Notas",
  research: "Investigación",
  trash: "Papelera",
};

export function createRootNodes(now = new Date()): Binder {
  return ROOT_ROLES.map((role) => createRoot(role, now));
}

export function createRoot(role: RootRole, now: Date): BinderNode {
  return {
    ...createMeta(now),
    kind: "folder",
    title: ROOT_TITLES[role],
    parentId: null,
    order: (ROOT_ROLES.indexOf(role) + 1) * ORDER_STEP,
    role,
  };
}
