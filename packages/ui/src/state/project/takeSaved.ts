import { type Binder, isDeleted, isSame, mergeNodes, type ProjectManifest } from "@marlevo/core";

/**
 * The manifest after a save. The answer counts whole, for the back end may have merged it with what another device wrote;
 * what was changed here while the save ran is laid over it. Whatever is still the same stays the very same object, so that the
 * screens redraw nothing.
 */
export function takeSaved(saved: ProjectManifest, sent: ProjectManifest, here: ProjectManifest): ProjectManifest {
  const keys = new Set([...Object.keys(saved), ...Object.keys(here)]) as Set<keyof ProjectManifest>;
  const fields = [...keys].map((key) => {
    if (key === "binder") return [key, takeNodes(saved.binder, sent.binder, here.binder)];
    return [key, here[key] !== sent[key] || isSame(here[key], saved[key]) ? here[key] : saved[key]];
  });
  return Object.fromEntries(fields);
}

function takeNodes(saved: Binder, sent: Binder, here: Binder): Binder {
  const sentNodes = new Map(sent.map((node) => [node.id, node]));
  const nodesHere = new Map(here.map((node) => [node.id, node]));
  const taken = saved.flatMap((node) => {
    const own = nodesHere.get(node.id);
    if (!own) return sentNodes.has(node.id) ? [] : node; // taken out here, or new from the other device
    if (isSame(own, node)) return own;
    const before = sentNodes.get(node.id);
    return own === before ? node : mergeNodes(before, own, node, isDeleted(node) && !isDeleted(own));
  });
  const savedIds = new Set(saved.map((node) => node.id));
  const all = [...taken, ...here.filter((node) => !savedIds.has(node.id))];
  return all.length === here.length && all.every((node, i) => node === here[i]) ? here : all;
}
