// Everything another package may use, by subject.

// assistant
export * from "./assistant/assistant";
// backup
export * from "./backup/backupState";
// binder
export * from "./binder/binderNode";
// boards
export * from "./boards/board";
// export
export * from "./export/exportResult";
// glossary
export * from "./glossary/glossaryEntry";
// goals
export * from "./goals/projectGoals";
export * from "./goals/writingSettings";
// import
export * from "./import/importReport";
export * from "./import/importScan";
// layout
export * from "./layout/layoutRecord";
export * from "./layout/pdfJob";
// lore
export * from "./lore/loreSettings";
// menu
export * from "./menu/contextMenu";
// notes
export * from "./notes/note";
// record
export * from "./record/bookColor";
export * from "./record/entityMeta";
export * from "./record/errors";
export * from "./record/id";

// replace
export * from "./replace/replaceRequest";
// scene
export * from "./scene/sceneContent";
// store
export * from "./store/assetIntake";
export * from "./store/fileSystemPort";
export * from "./store/lockRecord";
export * from "./store/records";
export * from "./store/session";
// sync
export * from "./sync/cloudStatus";
export * from "./sync/miradela";
export * from "./sync/syncConflict";
// text
export * from "./text/searchResult";
