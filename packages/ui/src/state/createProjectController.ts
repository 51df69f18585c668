import { createStore } from "zustand/vanilla";
import type { ProjectHost } from "../host/projectHost";
import { createAssets } from "./assetsStore";
import { createBoards } from "./boardsStore";
import { createBookmarks } from "./bookmarksStore";
import { createContextMenu } from "./contextMenu";
import { createDeps } from "./controllerDeps";
import { createGlossary } from "./glossaryStore";
import { createManifestSaves } from "./manifestSaves";
import { createNotes } from "./notesStore";
import { createOpening } from "./opening";
import { createOutline } from "./outline";
import { createPages } from "./pages";
import type { ProjectController } from "./projectController";
import { INITIAL_STATE, type ProjectState } from "./projectState";
import { createRecentProjects } from "./recentProjects";
import { createReplacer } from "./replacer";
import { createSceneTexts } from "./sceneTexts";
import { createSearch } from "./search";
import { createSecurity } from "./securityStore";
import { createSelection } from "./selection";
import { createSettings } from "./settings";
import { createSettle } from "./settle";
import { followSpellWords } from "./spellWords";
import { createSplit } from "./split";
import { createStart } from "./start";
import { createStoryText } from "./storyText";
import { createVersions } from "./versions";
import { createWordCounts } from "./wordCounts";

/** One for each window, for as long as the window lives. Each subject is a module of its own; here they are put together. */
export function createProjectController(host: ProjectHost): ProjectController {
  const store = createStore<ProjectState>(() => INITIAL_STATE);
  const deps = createDeps(host, store);
  let lastKey = 0;
  const nextKey = () => ++lastKey;

  const manifest = createManifestSaves(deps);
  const counts = createWordCounts(deps, manifest);
  const texts = createSceneTexts({ ...deps, manifest, counts, nextKey });
  const selection = createSelection(deps, texts, nextKey);
  const outline = createOutline(deps, manifest, selection);

  const glossary = createGlossary(deps);
  const notes = createNotes(deps);
  const bookmarks = createBookmarks(deps);
  const assets = createAssets(deps);
  const boards = createBoards(deps);
  const records = [glossary, notes, bookmarks, assets, boards].map((subStore) => subStore.records);
  const { settle, registerTextBox } = createSettle(
    [() => texts.saveAll(), ...records.map(({ saveAll }) => saveAll)],
    manifest.save,
  );

  const security = createSecurity(deps, settle);
  const { select, openOccurrence } = selection.operations;
  const search = createSearch(deps, openOccurrence);
  const menu = createContextMenu();
  const recents = createRecentProjects(deps);
  const opening = createOpening({
    ...deps,
    recents,
    manifest,
    texts,
    counts,
    settle,
    select,
    resets: [manifest.reset, texts.reset, selection.reset, search.reset, ...records.map(({ reset }) => reset)],
    loads: [...records.map(({ load }) => load), security.load],
  });

  followSpellWords(store, host);

  return {
    store,
    host,
    settle,
    registerTextBox,
    documentChanged: texts.changed,
    currentContent: texts.current,
    dismissNotice: () => deps.set({ notice: null }),
    registerMenuSource: menu.register,
    ...createStart({ ...deps, recents, opening, menu, texts, settle }),
    ...recents.operations,
    ...opening.operations,
    ...selection.operations,
    ...outline,
    ...search.operations,
    ...createSettings(deps, manifest, settle),
    ...createVersions(deps, texts),
    ...createStoryText(deps, texts),
    ...createPages(deps, manifest, texts),
    ...createSplit({
      ...deps,
      manifest,
      texts,
      expand: outline.expand,
      async reanchor(docId, content) {
        await notes.reanchor(docId, content);
        await bookmarks.reanchor(docId, content);
      },
    }),
    glossary: glossary.operations,
    notes: notes.operations,
    bookmarks: bookmarks.operations,
    assets: assets.operations,
    boards: boards.operations,
    security,
    replacer: createReplacer(deps, texts, settle),
  };
}
