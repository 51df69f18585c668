import { touch } from "../record/entityMeta";
import { BinderRuleError } from "../record/errors";
import type { Binder } from "./binderNode";
import { findNode } from "./lookups";
import { replaceNode } from "./replaceNode";

export function renameNode(binder: Binder, id: string, title: string, now = new Date()): Binder {
  const { autoTitle: _, ...node } = findNode(binder, id);
  if (node.role) throw new BinderRuleError("Las secciones fijas no se pueden renombrar.");
  const clean = title.trim();
  if (clean === "" || clean === node.title) return binder;
  return replaceNode(binder, touch({ ...node, title: clean }, now));
}
