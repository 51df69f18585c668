import { THEME_NAMES, type ThemeName } from "@marlevo/kit";
import { create } from "zustand";
import { readStored, writeStored } from "./localStore";

/** The state of the window itself. It stays when one project closes and another opens. */
export interface WorkspaceState {
  readonly mode: WorkMode;
  readonly corkFolderId: string | null;
  readonly corkView: "cards" | "outline";
  readonly immersive: boolean;
  readonly inspectorOpen: boolean;
  /** In a window with room for one column only, where the outline lies over the page. */
  readonly outlineOpen: boolean;
  readonly loreSection: string;
  /** Fichas open as a filled-in sheet, not as text. */
  readonly sheetView: boolean;
  readonly securityOpen: boolean;
  readonly cloudOpen: boolean;
  readonly conflictsOpen: boolean;
  readonly miradelaOpen: boolean;
  readonly compileOpen: boolean;
  readonly ideaOpen: boolean;
  /** The layout screen is to open its PDF dialog; it answers by taking this back. */
  readonly pdfRequested: boolean;
  readonly exportOpen: boolean;
  /** null: the scenes of the selected folder. */
  readonly exportScope: ExportScope | null;
  readonly layoutId: string | null;
  readonly sketchOpenId: string | null;
  readonly mapSwitcherOpen: boolean;
  readonly theme: ThemeName;
  readonly loreNavCollapsed: boolean;
}

/** In the order in which the header shows them. */
export const MODES = ["write", "corkboard", "lore", "creative", "maps", "layout"] as const;
export type WorkMode = (typeof MODES)[number];

/** Chosen scenes for an export to Word. */
export interface ExportScope {
  readonly label: string;
  readonly title: string;
  readonly sceneIds: readonly string[];
}

export interface WorkspaceActions {
  setMode(mode: WorkMode): void;
  setCorkFolder(id: string | null): void;
  setCorkView(view: WorkspaceState["corkView"]): void;
  setLoreSection(section: string): void;
  setSheetView(on: boolean): void;
  setSecurityOpen(open: boolean): void;
  setCloudOpen(open: boolean): void;
  setConflictsOpen(open: boolean): void;
  setMiradelaOpen(open: boolean): void;
  setCompileOpen(open: boolean): void;
  setIdeaOpen(open: boolean): void;
  setMapSwitcherOpen(open: boolean): void;
  setPdfRequested(requested: boolean): void;
  /** Closing also forgets the scope. */
  setExportOpen(open: boolean): void;
  setExportScope(scope: ExportScope | null): void;
  setLayoutId(id: string | null): void;
  setSketchOpenId(id: string | null): void;
  toggleImmersive(): void;
  toggleInspector(): void;
  /** Opening it closes the scene's panel, and the other way round. */
  setOutlineOpen(open: boolean): void;
  setTheme(theme: ThemeName): void;
  setLoreNavCollapsed(collapsed: boolean): void;
}

export const THEME_STORAGE_KEY = "marlevo.theme";
export const LORE_NAV_STORAGE_KEY = "marlevo.loreNavCollapsed";

export function createInitialWorkspace(): WorkspaceState {
  const storedTheme = readStored(THEME_STORAGE_KEY);
  return {
    mode: "write",
    corkFolderId: null,
    corkView: "cards",
    immersive: false,
    inspectorOpen: false,
    outlineOpen: false,
    loreSection: "all",
    sheetView: true,
    securityOpen: false,
    cloudOpen: false,
    conflictsOpen: false,
    miradelaOpen: false,
    compileOpen: false,
    ideaOpen: false,
    pdfRequested: false,
    exportOpen: false,
    exportScope: null,
    layoutId: null,
    sketchOpenId: null,
    mapSwitcherOpen: false,
    theme: THEME_NAMES.find((name) => name === storedTheme) ?? "dark",
    loreNavCollapsed: readStored(LORE_NAV_STORAGE_KEY) === "1",
  };
}

/** Components read it with a selector; `useWorkspace.getState()` and `subscribe` serve everything else. */
export const useWorkspace = create<WorkspaceState & WorkspaceActions>()((set) => ({
  ...createInitialWorkspace(),
  setMode: (mode) => set({ mode }),
  setCorkFolder: (corkFolderId) => set({ corkFolderId }),
  setCorkView: (corkView) => set({ corkView }),
  setLoreSection: (loreSection) => set({ loreSection }),
  setSheetView: (sheetView) => set({ sheetView }),
  setSecurityOpen: (securityOpen) => set({ securityOpen }),
  setCloudOpen: (cloudOpen) => set({ cloudOpen }),
  setConflictsOpen: (conflictsOpen) => set({ conflictsOpen }),
  setMiradelaOpen: (miradelaOpen) => set({ miradelaOpen }),
  setCompileOpen: (compileOpen) => set({ compileOpen }),
  setIdeaOpen: (ideaOpen) => set({ ideaOpen }),
  setMapSwitcherOpen: (mapSwitcherOpen) => set({ mapSwitcherOpen }),
  setPdfRequested: (pdfRequested) => set({ pdfRequested }),
  setExportOpen: (exportOpen) => set(exportOpen ? { exportOpen } : { exportOpen, exportScope: null }),
  setExportScope: (exportScope) => set({ exportScope }),
  setLayoutId: (layoutId) => set({ layoutId }),
  setSketchOpenId: (sketchOpenId) => set({ sketchOpenId }),
  toggleImmersive: () => set(({ immersive }) => ({ immersive: !immersive })),
  toggleInspector: () => set(({ inspectorOpen }) => ({ inspectorOpen: !inspectorOpen, outlineOpen: false })),
  setOutlineOpen: (outlineOpen) => set(outlineOpen ? { outlineOpen, inspectorOpen: false } : { outlineOpen }),
  setTheme: (theme) => {
    writeStored(THEME_STORAGE_KEY, theme);
    set({ theme });
  },
  setLoreNavCollapsed: (loreNavCollapsed) => {
    writeStored(LORE_NAV_STORAGE_KEY, loreNavCollapsed ? "1" : "0");
    set({ loreNavCollapsed });
  },
}));
