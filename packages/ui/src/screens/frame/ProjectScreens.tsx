import { Frame, IconButton, ShrinkIcon } from "@marlevo/kit";
import { type ComponentType, useEffect } from "react";
import { CloudNoticeBanner } from "../../components/cloud/CloudNoticeBanner";
import { SyncConflictDialog } from "../../components/cloud/SyncConflictDialog";
import { CompileDialog } from "../../components/export/CompileDialog";
import { ExportDialog } from "../../components/export/ExportDialog";
import { ImportDialog } from "../../components/import/ImportDialog";
import { MiradelaDialog } from "../../components/miradela/MiradelaDialog";
import { PomodoroAlert } from "../../components/pomodoro/PomodoroAlert";
import { PomodoroClock } from "../../components/pomodoro/PomodoroClock";
import { ReplaceDialog } from "../../components/replace/ReplaceDialog";
import { SecurityDialog } from "../../components/security/SecurityDialog";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace, type WorkMode } from "../../state/workspace";
import { focusWriteEditor } from "../../state/writeFocus";
import { CorkboardScreen } from "../corkboard/CorkboardScreen";
import { CreativeScreen } from "../creative/CreativeScreen";
import { LayoutScreen } from "../layout/LayoutScreen";
import { LoreScreen } from "../lore/LoreScreen";
import { MapsScreen } from "../maps/MapsScreen";
import { ScreenGuard } from "../ScreenGuard";
import { WriteScreen } from "../write/WriteScreen";
import { Header } from "./Header";
import { MapSwitcher } from "./MapSwitcher";
import { NavigationBridge } from "./NavigationBridge";
import { NoticeBar } from "./NoticeBar";
import "./ProjectScreens.css";
import { QuickIdeaDialog } from "./QuickIdeaDialog";
import { ShortcutsBridge } from "./ShortcutsBridge";
import { useBreadcrumb } from "./useBreadcrumb";
import { useFrameKeys } from "./useFrameKeys";
import { useOpenField } from "./useOpenField";
import { useStrayFiles } from "./useStrayFiles";
import { useUndoInPlace } from "./useUndoInPlace";
import { WritingAnchorBridge } from "./WritingAnchorBridge";

const SCREENS: Readonly<Record<WorkMode, ComponentType>> = {
  write: WriteScreen,
  corkboard: CorkboardScreen,
  lore: LoreScreen,
  creative: CreativeScreen,
  maps: MapsScreen,
  layout: LayoutScreen,
};

/** The open project: the header, the screen of the current mode, and whatever may lie over it. */
export function ProjectScreens() {
  const { mode, immersive, setMode } = useWorkspace();
  const breadcrumb = useBreadcrumb();
  const isImporting = useProject((state) => state.importer !== null);
  const Screen = SCREENS[mode];
  useFrameKeys();
  useOpenField();
  useUndoInPlace();
  useStrayFiles();
  useKeyboardInText();
  useLookOnReturn();
  useEffect(() => () => setMode("write"), [setMode]); // the next project opens on its text

  return (
    <>
      <Frame inert={isImporting}>
        {immersive ? <ExitImmersive /> : <Header breadcrumb={breadcrumb} />}
        <NoticeBar />
        <CloudNoticeBanner />
        <ScreenGuard key={mode}>
          <Screen />
        </ScreenGuard>
      </Frame>
      {/* Of two that show at once, the later one lies above. */}
      <PomodoroClock />
      <PomodoroAlert />
      <ImportDialog />
      <ReplaceDialog />
      <CompileDialog />
      <ExportDialog />
      <SecurityDialog />
      <SyncConflictDialog />
      <MiradelaDialog />
      <QuickIdeaDialog />
      <MapSwitcher />
      <ShortcutsBridge />
      <NavigationBridge />
      <WritingAnchorBridge />
    </>
  );
}

/** The header and the panels go with the keyboard of whatever had it there; the text takes it then. */
function useKeyboardInText(): void {
  const { immersive, inspectorOpen, outlineOpen } = useWorkspace();
  // biome-ignore lint/correctness/useExhaustiveDependencies: these three hide them
  useEffect(() => {
    const { activeElement } = document;
    if (activeElement === document.body || !activeElement?.checkVisibility()) focusWriteEditor();
  }, [immersive, inspectorOpen, outlineOpen]);
}

/** While the author was in another window, a sync program may have changed the open scene. */
function useLookOnReturn(): void {
  const { lookAtDisk } = useController();
  useEffect(() => {
    const look = () => void lookAtDisk();
    window.addEventListener("focus", look);
    return () => window.removeEventListener("focus", look);
  }, [lookAtDisk]);
}

function ExitImmersive() {
  return (
    <IconButton
      className="mlv-exit-immersive"
      icon={<ShrinkIcon />}
      label={t("immersive.exit")}
      hint="Esc"
      onClick={useWorkspace.getState().toggleImmersive}
    />
  );
}
