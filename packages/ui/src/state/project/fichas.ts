import {
  bibleParentFor,
  cleanLine,
  createNode,
  customKindIds,
  fichaContent,
  findLoreTemplate,
  linkedFicha,
  MAX_TITLE,
  setNodeInfo,
} from "@marlevo/core";
import type { GlossaryStore, ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import type { SceneTexts } from "./sceneTexts";

interface FichasDeps extends ControllerDeps {
  readonly texts: SceneTexts;
  readonly glossary: GlossaryStore;
  readonly expand: ProjectController["expand"];
  readonly select: ProjectController["select"];
}

/** A new ficha is written from its template, put into the Bible and opened, with its word in the glossary if the author wants. */
export function createFichas(deps: FichasDeps): Pick<ProjectController, "createFicha"> {
  const { get, fail, takeBack, texts, glossary, expand, select } = deps;

  async function linkEntry(ficha: string, title: string, category: string, entryId?: string): Promise<void> {
    const known = get().glossary.find((entry) => entry.id === entryId);
    const entry = entryId ? known : (await glossary.sendTerm(title, ficha))?.entry;
    if (!entry || linkedFicha(get().manifest?.binder ?? [], entry)) return;
    await glossary.updateEntry(entry.id, { bibleNodeId: ficha, category: entry.category || category });
  }

  return {
    async createFicha(templateId, name, options = {}) {
      const { values, glossary: isForGlossary, entryId, nearId, staysInScene } = options;
      const { manifest, selectedId } = get();
      const template = findLoreTemplate(manifest?.lore, templateId);
      const title = cleanLine(name, MAX_TITLE);
      const parentId = manifest && bibleParentFor(manifest.binder, nearId ?? selectedId);
      if (!template || !parentId || title === "") return null;
      try {
        const id = await texts.add(fichaContent(template.id, template.fields, values), (binder, id) => {
          const made = createNode(binder, { id, kind: "text", title, parentId });
          return setNodeInfo(made.binder, id, { loreKind: template.id }, new Date(), customKindIds(manifest.lore));
        });
        if (!id) return null;
        takeBack("notice.fichaFailed");
        if (isForGlossary || entryId) await linkEntry(id, title, template.category, entryId);
        expand(parentId);
        if (!staysInScene && get().selectedId === selectedId) await select(id); // else the author has gone on
        return id;
      } catch (error) {
        fail("notice.fichaFailed", error);
        return null;
      }
    },
  };
}
