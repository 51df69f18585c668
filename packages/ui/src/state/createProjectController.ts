import { createStore } from "zustand/vanilla";
import type { ProjectHost } from "../host/projectHost";
import { createCaretMemory } from "./caretMemory";
import { createBookChanges } from "./project/bookChanges";
import { createContextMenu } from "./project/contextMenu";
import { createDeps } from "./project/controllerDeps";
import { createFichas } from "./project/fichas";
import { createGlossaryTexts } from "./project/glossaryTexts";
import { createImporter } from "./project/importer";
import { createLore } from "./project/lore";
import { createManifestSaves } from "./project/manifestSaves";
import { createMovedMarkers, type Reanchor } from "./project/movedMarkers";
import { createOpening } from "./project/opening";
import { createOutline } from "./project/outline";
import { createOutlineSteps } from "./project/outlineSteps";
import { createPages } from "./project/pages";
import { createRecentProjects } from "./project/recentProjects";
import { createReplacer } from "./project/replacer";
import { createSceneLocks } from "./project/sceneLocks";
import { createSceneTexts } from "./project/sceneTexts";
import { createSearch } from "./project/search";
import { createSelection } from "./project/selection";
import { createSettings } from "./project/settings";
import { createSettle } from "./project/settle";
import { followSpellWords } from "./project/spellWords";
import { createSplit } from "./project/split";
import { createStart } from "./project/start";
import { createStoryText } from "./project/storyText";
import { followTakenFiles } from "./project/takenFiles";
import { createVersions } from "./project/versions";
import { createWordCounts } from "./project/wordCounts";
import type { ProjectController } from "./projectController";
import { INITIAL_STATE, type ProjectState } from "./projectState";
import { createAssets } from "./records/assetsStore";
import { createBoards } from "./records/boardsStore";
import { createBookmarks } from "./records/bookmarksStore";
import { createGlossary } from "./records/glossaryStore";
import { createLayouts } from "./records/layoutsStore";
import { createNotes } from "./records/notesStore";
import { createSecurity } from "./records/securityStore";

/** One for each window, for as long as the window lives. Each subject is a module of its own; here they are put together. */
export function createProjectController(host: ProjectHost): ProjectController {
  const store = createStore<ProjectState>(() => INITIAL_STATE);
  const deps = createDeps(host, store);
  let lastKey = 0;
  const nextKey = () => ++lastKey;

  const manifest = createManifestSaves(deps, () => texts.unsavedScenes());
  const counts = createWordCounts(deps, manifest);
  const locks = createSceneLocks(deps);
  const carets = createCaretMemory(deps);
  const notes = createNotes(deps);
  const bookmarks = createBookmarks(deps);
  const reanchor: Reanchor = async (...moved) => {
    await notes.reanchor(...moved);
    await bookmarks.reanchor(...moved);
  };
  const followMarkers = createMovedMarkers(deps, reanchor);
  const texts = createSceneTexts({ ...deps, manifest, counts, locks, carets, nextKey, followMarkers });
  const bookChanges = createBookChanges(deps, texts);
  const selection = createSelection(deps, texts, nextKey);
  const outlineSteps = createOutlineSteps(deps);
  const outline = createOutline(deps, manifest, selection, outlineSteps);

  const glossary = createGlossary(deps);
  const assets = createAssets(deps);
  const boards = createBoards(deps);
  const layouts = createLayouts(deps, texts);
  const kinds = { glossary, notes, bookmarks, assets, boards, layouts };
  const records = Object.values(kinds).map((subStore) => subStore.records);
  const { settle, registerTextBox } = createSettle(deps, [bookChanges, texts, ...records, manifest], texts.lookAtDisk);

  const security = createSecurity(deps, settle);
  const { select, openOccurrence } = selection.operations;
  const search = createSearch(deps, openOccurrence);
  const menu = createContextMenu();
  const recents = createRecentProjects(deps);
  const opening = createOpening({
    ...deps,
    recents,
    manifest,
    locks,
    counts,
    settle,
    select,
    resets: [manifest.reset, texts.reset, selection.reset, search.reset, ...records.map(({ reset }) => reset)],
    takeUps: [texts, ...records].map(({ takeUp }) => takeUp),
    loads: [...records.map(({ load }) => load), security.load],
  });

  followSpellWords(store, host);
  const lookForCopies = followTakenFiles(deps, {
    manifest,
    texts,
    selection,
    records: { notes, bookmarks, glossary, assets, lore: boards, layout: layouts },
  });

  return {
    store,
    host,
    carets,
    settle,
    registerTextBox,
    keepOpen: (kind, id) => (kind === "outline" ? manifest : kinds[kind].records).keepOpen(id),
    documentChanged(...change) {
      outlineSteps.forget();
      texts.changed(...change);
    },
    addEarlyText: texts.addEarly,
    earlyTextChanged: texts.earlyChanged,
    stepOutline: outlineSteps.step,
    currentContent: texts.current,
    async lookAtDisk() {
      await texts.lookAtDisk();
      await manifest.saveAll().catch(() => {}); // the open scene may have kept a text that the drive has put beside it, too
      await lookForCopies();
    },
    dismissNotice: () => deps.set({ notice: null }),
    tellSprintKept(id) {
      const title = deps.get().manifest?.binder.find((node) => node.id === id)?.title;
      if (title) deps.notify("info", "notice.sprintKept", { title }, { kind: "open", nodeId: id });
    },
    refuseFiles: () => deps.notify("info", "notice.strayFiles"),
    refusePictures: () => deps.notify("info", "notice.strayPictures"),
    registerMenuSource: menu.register,
    ...createStart({ ...deps, recents, opening, menu, locks, settle }),
    ...recents.operations,
    ...opening.operations,
    ...selection.operations,
    ...outline,
    ...search.operations,
    ...createSettings(deps, manifest, settle),
    ...createVersions(deps, texts),
    ...createStoryText(deps, texts),
    ...createPages(deps, texts),
    ...createSplit({
      ...deps,
      texts,
      expand: outline.expand,
      reanchor,
      remember: outlineSteps.remember,
    }),
    ...createFichas({ ...deps, texts, glossary: glossary.operations, expand: outline.expand, select }),
    ...createGlossaryTexts(deps, texts, bookChanges),
    lore: createLore(deps, manifest),
    glossary: glossary.operations,
    notes: notes.operations,
    bookmarks: bookmarks.operations,
    assets: assets.operations,
    boards: boards.operations,
    layouts: layouts.operations,
    security,
    replacer: createReplacer(deps, texts, bookChanges, settle),
    importer: createImporter({ ...deps, counts, manifest, settle }),
  };
}
