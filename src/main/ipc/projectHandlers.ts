import {
  assignSeries,
  type BlocksChange,
  cutTo,
  type DocumentRecord,
  isTextUpTo,
  type ManifestDetails,
  moveInSeries,
  type NodesChange,
  type ProjectManifest,
  type ProjectService,
  type ProjectSession,
  type RecentList,
  type RecordVersion,
  renameSeries,
  type UnsavedWork,
  type WritingPlace,
  withArchived,
} from "@marlevo/core";
import type { DesktopCloudService } from "../cloud/desktopCloudService";
import type { Dialogs } from "../shell/shell";
import type { AfterSaving } from "./afterSaving";
import type { ApprovedFolders } from "./approvedFolders";
import { expectObject, expectReplace, expectRev, expectString, isListOf } from "./checks";
import type { FamilyHandlers } from "./handlers";
import { pickPlace } from "./pickPlace";

interface ProjectHandlersNeeds {
  readonly projects: ProjectService;
  readonly recents: RecentList;
  readonly dialogs: Dialogs;
  readonly approved: ApprovedFolders;
  readonly cloud: DesktopCloudService;
  readonly saved: AfterSaving;
}

/** What is not in the cloud by then goes there when the project is opened again. */
const CLOSING_SYNC_MS = 15_000;

export function projectHandlers(needs: ProjectHandlersNeeds): FamilyHandlers<"project"> {
  const { projects, recents, dialogs, approved, cloud, saved } = needs;
  const expectProject = (path: unknown) => approved.assertApprovedProjectPath(expectString(path, "Ruta"));

  /** The answer does not wait for the cloud. */
  function opened(session: ProjectSession): ProjectSession {
    void cloud.setActiveProject(session.path);
    return session;
  }

  return {
    "project:recent-list": () => recents.read(),
    "project:recent-remove": ([given]) => {
      const path = expectString(given, "Ruta");
      return recents.change((list) => list.filter((project) => project.path !== path));
    },
    "project:create": async ([givenTitle]) => {
      const title = cutTo(expectString(givenTitle, "Título"), 120);
      const parent = await pickPlace(dialogs, "Elige dónde guardar el proyecto");
      if (parent === null) return null;
      const session = await projects.create(parent, title);
      approved.approveProject(session.path);
      return opened(session);
    },
    "project:open-dialog": async () => {
      const latest = (await recents.read()).find((project) => !project.archived);
      const picked = await dialogs.pickFolder({
        title: "Abrir proyecto (carpeta .marlevo)",
        startFolder: latest?.path.replace(/\/+[^/]*\/*$/, ""),
      });
      if (picked === null) return null;
      const folder = await projects.findBook(picked);
      approved.approveProject(folder); // before opening: when another device holds it, the author may take it over
      return opened(await projects.open(folder));
    },
    "project:open-path": async ([givenPath, takeOverLock, asOwnBook]) => {
      const path = await expectProject(givenPath);
      return opened(await projects.open(path, { takeOverLock: takeOverLock === true, asOwnBook: asOwnBook === true }));
    },
    "project:close": async () => {
      const openNow = () => (projects.isOpen ? projects.current : undefined);
      const closing = openNow();
      // The cloud's own status tells what went wrong; neither that nor a slow line is a reason to keep a project open.
      const patience = new Promise((resolve) => setTimeout(resolve, CLOSING_SYNC_MS).unref());
      await Promise.race([cloud.syncNow().catch(() => {}), patience]);
      if (openNow() !== closing) return null; // the author was quicker, and has another one open
      await cloud.setActiveProject(null).catch(() => {});
      await projects.close(closing);
      return null;
    },

    "project:duplicate": async ([path]) => {
      const duplication = await projects.duplicate(await expectProject(path));
      approved.approveProjects(duplication.recents);
      return duplication;
    },
    "project:archive": async ([givenPath, archived]) => {
      if (typeof archived !== "boolean") throw new TypeError("Valor inválido");
      const path = await expectProject(givenPath);
      return recents.change((list) => withArchived(list, path, archived));
    },
    "project:series": async ([givenPath, series]) => {
      if (series !== null && !isTextUpTo(200, series)) throw new TypeError("Serie inválida");
      const path = await expectProject(givenPath);
      return recents.change((list) => assignSeries(list, path, series));
    },
    "project:series-move": async ([givenPath, direction]) => {
      if (direction !== -1 && direction !== 1) throw new TypeError("Dirección inválida");
      const path = await expectProject(givenPath);
      return recents.change((list) => moveInSeries(list, path, direction));
    },
    "project:series-rename": ([givenFrom, givenTo]) => {
      const from = expectString(givenFrom, "Serie");
      const to = expectString(givenTo, "Serie");
      return recents.change((list) => renameSeries(list, from, to));
    },

    "project:manifest-save": ([manifest, rev]) =>
      saved(projects.current.saveManifest(expectObject<ProjectManifest>(manifest, "Manifiesto"), expectRev(rev))),
    "project:manifest-change": ([details, nodes, rev]) =>
      saved(
        projects.current.saveManifestChange(
          expectObject<ManifestDetails>(details, "Manifiesto"),
          expectObject<NodesChange>(nodes, "Cambio"),
          expectRev(rev),
        ),
      ),
    "project:document-load": ([id]) => projects.current.store.loadDocument(expectString(id, "ID")),
    "project:document-save": ([document, rev]) =>
      saved(projects.current.saveDocument(expectObject<DocumentRecord>(document, "Documento"), expectRev(rev))),
    "project:document-change": ([id, change, rev]) =>
      saved(
        projects.current.saveChange(
          expectString(id, "ID"),
          expectObject<BlocksChange>(change, "Cambio"),
          expectRev(rev),
        ),
      ),

    "project:document-version": ([id]) => projects.current.store.documentVersion(expectString(id, "ID")),
    "project:copies-take-in": () => projects.current.takeInCopies(),
    "project:folders-with-news": () => projects.current.store.foldersWithNews(),
    "project:typed-keep": ([place, change, seen]) => {
      const { typed } = projects.current;
      typed.keep(
        expectObject<WritingPlace>(place, "Lugar"),
        expectObject<BlocksChange>(change, "Cambio"),
        expectObject<RecordVersion>(seen, "Revisión"),
      );
      return null;
    },
    "project:place-keep": async ([place]) => {
      await projects.keepPlace(expectObject<WritingPlace>(place, "Lugar"));
      return null;
    },
    "project:unsaved-keep": async ([work]) => {
      await projects.keepUnsaved(expectObject<UnsavedWork>(work, "Texto"));
      return null;
    },
    "project:snapshot-create": ([id, label]) =>
      projects.current.store.createSnapshot(
        expectString(id, "ID"),
        typeof label === "string" ? cutTo(label, 120) : undefined,
      ),
    "project:snapshot-list": async ([id]) =>
      (await projects.current.store.listSnapshots(expectString(id, "ID"))).toReversed(),
    "project:snapshot-load": ([id, snapshotId]) =>
      projects.current.store.loadSnapshot(expectString(id, "ID"), expectString(snapshotId, "ID")),
    "project:backup-list": ([id]) => projects.current.listBackups(expectString(id, "ID")),
    "project:backup-load": ([id, name]) =>
      projects.current.loadBackup(expectString(id, "ID"), expectString(name, "Nombre")),

    "project:replace-preview": ([request]) => projects.current.previewReplace(expectReplace(request)),
    "project:replace-apply": ([request, nodeIds]) => {
      if (!isListOf(nodeIds, 100_000, (id) => typeof id === "string")) throw new TypeError("Escenas inválidas");
      return saved(projects.current.applyReplace(expectReplace(request), nodeIds));
    },
  };
}
