// Everything another package may use, by subject.

// assets
export * from "./assets/assetName";
export * from "./assets/assetType";
export * from "./assets/checkImage";
export * from "./assets/fontName";
export * from "./assets/isWholeSvg";
export * from "./assets/jpegMarks";
export * from "./assets/liveImages";
// assistant
export * from "./assistant/assistant";
export * from "./assistant/assistantLimits";
export { gatherLoreContext, type LoreContext, type LoreMode } from "./assistant/loreContext";
export { type AssistantPrompt, type AssistantProvider, runAssistant } from "./assistant/runAssistant";
// backup
export { type BackupManager, createBackupManager } from "./backup/backupManager";
export * from "./backup/backupState";
export { type CopyReader, createCopyReader } from "./backup/copyReader";
export { isInsideFolder } from "./backup/isInsideFolder";
// binder
export * from "./binder/binderNode";
export * from "./binder/books";
export * from "./binder/changedNodes";
export * from "./binder/corkboard";
export * from "./binder/createNode";
export * from "./binder/lookups";
export { childrenOf as corkChildren } from "./binder/lookups";
export * from "./binder/mendBinder";
export * from "./binder/moveNode";
export { bookColorOf, MAX_SYNOPSIS, type NodeInfoPatch, setNodeInfo } from "./binder/nodeInfo";
export { orderAt } from "./binder/order";
export * from "./binder/outline";
export { scenesOfFolder as textNodesInOrder } from "./binder/outline";
export * from "./binder/renameNode";
export { createRootNodes, ROOT_TITLES } from "./binder/roots";
export * from "./binder/statuses";
export * from "./binder/stepNode";
export { normalizeTags, usedTags } from "./binder/tags";
export * from "./binder/trash";
export * from "./binder/wordTotals";
// boards
export * from "./boards/board";
export * from "./boards/boardCount";
export * from "./boards/drawGraph";
export type { FamilyLine, Size, Spot } from "./boards/family/familyDrawing";
export * from "./boards/findOnBoards";
export * from "./boards/graph";
export * from "./boards/mapTrail";
export { curveBetween } from "./boards/network/curve";
export type { NetworkLine } from "./boards/network/networkDrawing";
export * from "./boards/network/newThingPlace";
export * from "./boards/newBoard";
export * from "./boards/pinnedMap";
export * from "./boards/thingName";
export * from "./boards/timeline";
// creative
export * from "./creative/challenges";
export * from "./creative/character";
export { NAME_TONES, type NameTone } from "./creative/characterNames";
export * from "./creative/savedTexts";
export * from "./creative/stuckQuestions";
export * from "./creative/tips";
export * from "./creative/trigger";
// export; the builders of whole books have a door of their own, @marlevo/core/books, for their libraries are large
export * from "./export/exportResult";
export { inChapters, joinScenes } from "./export/inChapters";
export { nameChapters } from "./export/nameChapters";
export type { ExportScene } from "./export/readingScene";
export { sceneWithFileName, withFrontMatter } from "./export/withFrontMatter";
export * from "./export/xmlText";
// furniture
export * from "./furniture/furniture";
// glossary
export { cleanTerm, glossaryKey } from "./glossary/cleanTerm";
export * from "./glossary/definition";
export {
  filterEntries,
  pendingCount,
  recentPending,
  sortEntries,
  usedCategories,
} from "./glossary/filterEntries";
export * from "./glossary/glossaryEntry";
export * from "./glossary/italicizeTerms";
export { findEntry, formsOf, liveEntries, resolveEntry } from "./glossary/liveEntries";
export * from "./glossary/mergeEntries";
export * from "./glossary/newGlossaryEntry";
export * from "./glossary/occurrenceHits";
export * from "./glossary/projectItalics";
export * from "./glossary/similarEntries";
// goals
export * from "./goals/dailyGoal";
export * from "./goals/goals";
export * from "./goals/projectGoals";
export * from "./goals/resolveWritingSettings";
export * from "./goals/writingSettings";
// host
export type * from "./host/bookHost";
export type * from "./host/cloudHost";
// import; the readers of whole files have a door of their own, @marlevo/core/manuscripts, for their libraries are large
export * from "./import/importBlock";
export * from "./import/importError";
export * from "./import/importReport";
export * from "./import/importScan";
export * from "./import/importSource";
export { linesOfText } from "./import/lineBlocks";
export * from "./import/memoryImportSource";
export * from "./import/parseTxt";
export * from "./import/runImport";
export * from "./import/scanImportFolder";
// keys
export * from "./keys/writesCharacter";
// lang
export * from "./lang/analyzeItems";
export * from "./lang/findNameVariants";
export * from "./lang/langIssue";
export * from "./lang/langSettings";
export * from "./lang/projectSpellWords";
export * from "./lang/suggestFixes";
// layout
export * from "./layout/layoutBundle";
export * from "./layout/layoutFrame";
export * from "./layout/layoutRecord";
export * from "./layout/layoutStyles";
export * from "./layout/pdfJob";
export * from "./layout/validateLayout";
// lore
export * from "./lore/bibleTemplates";
export * from "./lore/customCategories";
export * from "./lore/fichaContent";
export * from "./lore/fichas";
export * from "./lore/loreSettings";
export * from "./lore/loreTemplates";
export * from "./lore/shareLore";
export * from "./lore/sheet";
// magic
export * from "./magic/building";
export * from "./magic/buildingTypes";
export * from "./magic/city";
export * from "./magic/continent";
export { deriveMapFromShape, levelBelow } from "./magic/deriveMap";
export * from "./magic/genre";
export type { GeneratedMap } from "./magic/mapBuilder";
export * from "./magic/mapThumb";
export type { GeneratedBuilding } from "./magic/planBuilder";
export * from "./magic/planThumb";
export { type Rng, seededRand } from "./magic/seededRand";
// menu
export * from "./menu/contextMenu";
// notes
export * from "./notes/bookmarks";
export * from "./notes/markers";
export * from "./notes/note";
export * from "./notes/notes";
export * from "./notes/scopeDocIds";
// plan
export * from "./plan/floors";
export * from "./plan/measures";
export { nameRooms } from "./plan/names/nameRooms";
export type { RoomName } from "./plan/names/roomName";
export * from "./plan/nearestWall";
export { closedWall, ellipsePoints, isClosedWall, rectPoints } from "./plan/outlines";
export {
  DEFAULT_FLOOR_ID,
  emptyFloor,
  emptyPlan,
  type Floor,
  MAX_FLOORS,
  type Plan,
  type PlanRef,
} from "./plan/plan";
export * from "./plan/planAdditions";
export * from "./plan/planChanges";
export {
  FLOOR_MATERIALS,
  type FloorMaterial,
  type FurnitureItem,
  OPENING_KINDS,
  type Opening,
  type OpeningKind,
  type PlanLabel,
  type Room,
  type Stairs,
  type Wall,
} from "./plan/planItems";
export * from "./plan/planLinks";
export * from "./plan/planMoves";
export * from "./plan/planShaping";
export * from "./plan/planTools";
export * from "./plan/snapping";
// project
export { folderNameFor } from "./project/folderNameFor";
export { createLastPlaces } from "./project/lastPlaces";
export { memoryProjects } from "./project/memoryProjects";
export type { ManuscriptReader } from "./project/projectImports";
export { ProjectService } from "./project/projectService";
export { createRecentList, type RecentList, withArchived } from "./project/recentList";
export { createUnsavedWork, isUnsaved } from "./project/unsavedWork";
// record
export * from "./record/bookColor";
export * from "./record/countWhile";
export * from "./record/dice";
export * from "./record/entityMeta";
export * from "./record/errors";
export * from "./record/id";
export * from "./record/isSame";
export * from "./record/isTextUpTo";
export { changeById, removeById, withField } from "./record/itemList";
export { mergeFields } from "./record/mergeValues";
export * from "./record/remembered";
export { type Fields, fieldsOf, given, isRec, listOf } from "./record/storedValues";
export * from "./record/workAhead";
// replace
export * from "./replace/matcherFor";
export * from "./replace/projectReplace";
export * from "./replace/replaceInContent";
export * from "./replace/replaceRequest";
export { type ReplacePort, readWritten } from "./replace/rewriteScenes";
export * from "./replace/undoReplace";
// scene
export * from "./scene/changedBlocks";
export * from "./scene/diffContent";
export * from "./scene/docFrom";
export type { DiffPart } from "./scene/editScript";
export * from "./scene/findSpotAgain";
export * from "./scene/mergeContents";
export * from "./scene/migrateContent";
export * from "./scene/missingBlocks";
export { contentPlainText, nodesIn, nodeText } from "./scene/nodeText";
export { partingLines } from "./scene/partingLines";
export { printedScene } from "./scene/printedScene";
export * from "./scene/sceneContent";
export * from "./scene/splitAtTitles";
export {
  isChapterLine,
  isFrontMatterName,
  isNumberLine,
  MAX_TITLE,
  type TitleCandidate,
  titleCandidates,
  titleFromContent,
} from "./scene/titles";
export * from "./scene/topLevelNodes";
export * from "./scene/typedMeanwhile";
export * from "./scene/withAutoTitle";
export * from "./scene/withTextBehind";
export * from "./scene/wordsOfContent";
// series
export * from "./series/series";
// sketch
export { clamp, type Point, round, SKETCH_H, SKETCH_W } from "./sketch/canvas";
export { centroid, distanceToSegment, niceDistance, pathMiddle, simplifyPoints } from "./sketch/geometry";
export * from "./sketch/handlePull";
export * from "./sketch/itemTransforms";
export { fitImageBox, type MapImage, type MapImagePatch } from "./sketch/mapImages";
export * from "./sketch/mapKinds";
export * from "./sketch/pathText";
export { type MultiPolygon, PolygonError } from "./sketch/polygons";
export * from "./sketch/rotatedBox";
export * from "./sketch/roughenPoints";
export * from "./sketch/sketchAdditions";
export * from "./sketch/sketchChanges";
export {
  applyLevelDefaults,
  emptySketch,
  type MapScales,
  newSketchForLevel,
  normalizeSketchData,
  type SketchData,
  type SketchRef,
} from "./sketch/sketchData";
export type { SketchLabel, SketchMark, SketchPath, SketchShape } from "./sketch/sketchItems";
export * from "./sketch/sketchMoves";
export * from "./sketch/terrainBrush";
// store
export * from "./store/assetIntake";
export * from "./store/duplicateProject";
export * from "./store/fileQueue";
export * from "./store/fileSystemPort";
export type { ForeignFiles } from "./store/foreignFiles";
export * from "./store/freePath";
export * from "./store/joinPath";
export * from "./store/localFolderStore";
export * from "./store/lockRecord";
export { withJoined } from "./store/lostScenes";
export * from "./store/memoryFiles";
export * from "./store/newDocumentRecord";
export * from "./store/projectPaths";
export * from "./store/projectStore";
export * from "./store/readManifest";
export * from "./store/reasonOf";
export * from "./store/records";
export * from "./store/session";
export { toFileText } from "./store/storedJson";
// sync
export * from "./sync/cloudStatus";
export * from "./sync/cloudSyncPort";
export * from "./sync/compareRecency";
export * from "./sync/conflictFile";
export { copyBeside, hasCopyBeside, idOfCopy, nameBeside, standsBeside } from "./sync/copyBeside";
export * from "./sync/joinRecords";
export * from "./sync/longScenes";
export * from "./sync/mergeManifests";
export * from "./sync/miradela";
export { nameOfRecord, namesOfRecords } from "./sync/namesOfRecords";
export * from "./sync/outlineSaves";
export * from "./sync/planSync";
export * from "./sync/quota";
export * from "./sync/scenesWrittenOn";
export * from "./sync/settleConflict";
export * from "./sync/syncConflict";
export * from "./sync/syncedFields";
export * from "./sync/syncPaths";
export * from "./sync/syncState";
export * from "./sync/writtenIn";
// text
export { cleanLine, cutTo } from "./text/cleanLine";
export * from "./text/countWords";
export * from "./text/distinctTexts";
export * from "./text/foldText";
export * from "./text/formatCount";
export * from "./text/lineIndents";
export { lineWidth } from "./text/lineWidth";
export * from "./text/memorySearchIndex";
export * from "./text/queryMatches";
export * from "./text/raisedSigns";
export * from "./text/readNumber";
export * from "./text/searchIndex";
export * from "./text/searchQuery";
export * from "./text/searchResult";
export * from "./text/toSearchResults";
export * from "./text/wholeLetters";
