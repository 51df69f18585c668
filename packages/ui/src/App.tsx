import "@marlevo/kit/styles.css";
import { useHeldEnter, useSteadyKeyboard, useSteadyLetters, useSteadyPresses } from "@marlevo/kit";
import { useEffect, useLayoutEffect, useState } from "react";
import { CloudDialog } from "./components/cloud/CloudDialog";
import type { ProjectHost } from "./host/projectHost";
import { ProjectScreens } from "./screens/frame/ProjectScreens";
import { HomeScreen } from "./screens/home/HomeScreen";
import { LastCopyDialog } from "./screens/LastCopyDialog";
import { LockPrompt } from "./screens/LockPrompt";
import { ScreenGuard } from "./screens/ScreenGuard";
import { attachCloudHost } from "./state/cloud";
import { createProjectController } from "./state/createProjectController";
import { readStored } from "./state/localStore";
import { LAST_PROJECT } from "./state/project/opening";
import type { ProjectController } from "./state/projectController";
import { ProjectContext, useProject } from "./state/useProject";
import { useWorkspace } from "./state/workspace";

export interface AppProps {
  readonly host: ProjectHost;
  /** Starts with the project that was open last. */
  readonly autoOpenLast?: boolean;
}

/** The whole interface. It draws nothing of its own. */
export function App({ host, autoOpenLast = false }: AppProps) {
  const [controller] = useState(() => createProjectController(host));
  const isStarting = useInit(controller, autoOpenLast);
  useEffect(() => attachCloudHost(host), [host]);
  return (
    <ProjectContext value={controller}>
      <Screens isStarting={isStarting} />
    </ProjectContext>
  );
}

function Screens({ isStarting }: { readonly isStarting: boolean }) {
  const screen = useProject((state) => state.screen);
  const projectId = useProject((state) => state.manifest?.id);
  useApplyTheme();
  useHeldEnter();
  useSteadyKeyboard();
  useSteadyLetters();
  useSteadyPresses();
  return (
    <>
      <ScreenGuard key={projectId}>
        {screen === "project" ? <ProjectScreens /> : !isStarting && <HomeScreen />}
      </ScreenGuard>
      <CloudDialog />
      <LockPrompt />
      <LastCopyDialog />
    </>
  );
}

/** The last project usually opens in less time than this, and the home screen would only flash by. */
const HOME_WAITS_MS = 500;

/** Answers whether the last project may still be about to open. */
function useInit(controller: ProjectController, autoOpenLast: boolean): boolean {
  const [isStarting, setIsStarting] = useState(() => autoOpenLast && readStored(LAST_PROJECT) !== null);
  useEffect(() => {
    const timer = setTimeout(() => setIsStarting(false), HOME_WAITS_MS);
    const disposal = controller.init({ autoOpenLast });
    return () => {
      clearTimeout(timer);
      void disposal.then((dispose) => dispose());
    };
  }, [controller, autoOpenLast]);
  return isStarting;
}

function useApplyTheme(): void {
  const theme = useWorkspace((state) => state.theme);
  useLayoutEffect(() => {
    if (theme === "paper") delete document.documentElement.dataset.theme;
    else document.documentElement.dataset.theme = theme;
  }, [theme]);
}
