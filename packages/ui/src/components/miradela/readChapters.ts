import { type BinderNode, contentPlainText, type MiradelaPublishInput, readWritten, reasonOf } from "@marlevo/core";
import { t } from "../../i18n/t";
import type { ProjectController } from "../../state/projectController";

type Chapter = MiradelaPublishInput["chapters"][number];

/** What readers will see of these scenes: each as it stands now. One that cannot be read stops the whole. */
export async function readChapters(
  { host, settle, store }: Pick<ProjectController, "host" | "settle" | "store">,
  scenes: readonly BinderNode[],
): Promise<readonly Chapter[]> {
  const projectId = store.getState().manifest?.id;
  if (!(await settle())) throw new Error(t("miradela.unsaved"));
  const chapters: Chapter[] = [];
  for (const scene of scenes) {
    const { id, title } = scene;
    const order = chapters.length + 1;
    const text = await textOf(scene);
    // Of another project the scenes would not be found, and pass for unwritten ones.
    if (store.getState().manifest?.id !== projectId) throw new Error(t("miradela.projectLeft"));
    const paragraphs = text.split(/[\r\n]+/).flatMap((line) => line.trim() || []);
    chapters.push({
      id,
      order,
      title: title || t("miradela.untitledChapter", { place: order }),
      paragraphs: paragraphs.length > 0 ? paragraphs : [t("miradela.emptyScene")],
    });
  }
  return chapters;

  async function textOf(scene: BinderNode): Promise<string> {
    try {
      const content = await readWritten(host, scene);
      return content ? contentPlainText(content) : "";
    } catch (error) {
      const { cause = error } = error as Error; // the title stands in the notice already
      throw new Error(t("miradela.unreadable", { title: scene.title, message: reasonOf(cause) }));
    }
  }
}
