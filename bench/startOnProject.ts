import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { RecentProject } from "@marlevo/core";
import { type Application, startApplication } from "../e2e/application";

export interface MeasuredApplication extends Application {
  readonly folder: string;
  /** Of the project. */
  readonly path: string;
  /** Ends the application and takes its folder away. */
  end(): Promise<void>;
}

/** Starts the application on a folder of its own. It opens the project that `plant` makes there, unless that is archived. */
export async function startOnProject(
  plant: (path: string) => Promise<void>,
  { archived }: Pick<RecentProject, "archived"> = {},
): Promise<MeasuredApplication> {
  const folder = mkdtempSync(join(tmpdir(), "medida-"));
  const path = join(folder, "Novela.marlevo");
  await plant(path);
  const recents: readonly RecentProject[] = [{ path, title: "Novela", openedAt: new Date().toISOString(), archived }];
  mkdirSync(join(folder, "datos"));
  writeFileSync(join(folder, "datos/recent-projects.json"), JSON.stringify(recents));
  const application = await startApplication(folder);
  return {
    ...application,
    folder,
    path,
    async end() {
      await application.kill();
      rmSync(folder, { recursive: true });
    },
  };
}
