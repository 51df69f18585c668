import { bookOf } from "@marlevo/core";
import {
  BackIcon,
  Breadcrumb,
  CloseIcon,
  ExpandIcon,
  ForwardIcon,
  IconButton,
  KeyboardIcon,
  MenuIcon,
  PanelIcon,
  RunningHead,
  Select,
  ToolRule,
  useNarrowWindow,
  WordIcon,
} from "@marlevo/kit";
import type { KeyboardEvent } from "react";
import { CloudButtons, cloudNeedsAuthor } from "../../components/cloud/CloudButtons";
import { t } from "../../i18n/t";
import { useCloudStore } from "../../state/cloud";
import { canGoBack, canGoForward, goToPlace, useNavigation, useNavigator } from "../../state/navigation";
import type { ProjectState } from "../../state/projectState";
import { useShortcuts } from "../../state/shortcuts";
import { useController, useProject } from "../../state/useProject";
import { useSaveState } from "../../state/useSaveState";
import { MODES, useWorkspace, type WorkMode } from "../../state/workspace";
import { focusWriteEditor, requestWriteFocus, takeWriteFocus } from "../../state/writeFocus";
import "./Header.css";
import { ThemeSelect } from "./ThemeSelect";

/** Where the author is, what else there is, and what can be done with it. */
export function Header({ breadcrumb }: { readonly breadcrumb: readonly string[] }) {
  const mode = useWorkspace((state) => state.mode);
  const isAlone = useProject(isInOnePlace);
  const cloudWarns = useCloudStore(({ status }) => status !== null && cloudNeedsAuthor(status));
  return (
    <RunningHead
      place={
        <>
          {mode === "write" && <ColumnButton />}
          <HistoryButtons />
          <Breadcrumb label={t("header.breadcrumb")} path={breadcrumb} />
        </>
      }
      modes={<ModeButtons />}
      actions={
        <>
          {mode === "write" && <WriteTools />}
          <ThemeSelect />
          <IconButton
            icon={<KeyboardIcon />}
            label={t("shortcuts.button")}
            hint={t("shortcuts.hint")}
            onClick={() => useShortcuts.getState().setHelpOpen(true)}
          />
          <CloudButtons />
          <SecurityButton />
        </>
      }
      status={<SaveStatus />}
      exits={
        <>
          <ProjectsButton />
          <IconButton hint={t("header.compileHint")} onClick={() => useWorkspace.getState().setCompileOpen(true)}>
            {t("header.compile")}
          </IconButton>
        </>
      }
      moreText={t(isAlone || cloudWarns ? "app.moreWarn" : "app.more")}
    />
  );
}

/** Where only one column has room: from the text to the outline, and back from whatever lies over the text. */
function ColumnButton() {
  const { glossary } = useController();
  const { outlineOpen, inspectorOpen, setOutlineOpen, toggleInspector } = useWorkspace();
  const isGlossaryOpen = useProject((state) => state.glossaryView !== null);
  if (!useNarrowWindow()) return null;
  if (!outlineOpen && !inspectorOpen && !isGlossaryOpen) {
    return <IconButton icon={<MenuIcon />} label={t("binder.label")} onClick={showOutline} />;
  }

  function showOutline(): void {
    takeWriteFocus(); // a text that is still on its way would cover it again
    setOutlineOpen(true);
  }

  function showText(): void {
    if (inspectorOpen) toggleInspector();
    setOutlineOpen(false);
    glossary.closeView();
    if (!focusWriteEditor()) requestWriteFocus();
  }

  return <IconButton icon={<CloseIcon />} label={t("manuscript.label")} onClick={showText} />;
}

function HistoryButtons() {
  const history = useNavigation((state) => state.history);
  const navigate = useNavigator();
  return (
    <>
      <IconButton
        icon={<BackIcon />}
        label={t("nav.back")}
        title={t("nav.backHint")}
        disabled={!canGoBack(history)}
        onClick={() => navigate(-1)}
      />
      <IconButton
        icon={<ForwardIcon />}
        label={t("nav.forward")}
        title={t("nav.forwardHint")}
        disabled={!canGoForward(history)}
        onClick={() => navigate(1)}
      />
    </>
  );
}

/** Warns for as long as the whole book is in one place. */
function SecurityButton() {
  const isAlone = useProject(isInOnePlace);
  return (
    <IconButton hint={t("security.hint")} onClick={() => useWorkspace.getState().setSecurityOpen(true)}>
      {t(isAlone ? "security.buttonWarn" : "security.button")}
    </IconButton>
  );
}

const isInOnePlace = ({ backup }: ProjectState) => backup?.settings.folder === null;

function ModeButtons() {
  const controller = useController();
  const { mode: current, setMode } = useWorkspace();
  const isNarrow = useNarrowWindow();

  /** The screen takes the keyboard, which its button leaves to it. */
  function show(mode: WorkMode): void {
    if (mode === "write") {
      goToPlace({ view: mode, id: null }, controller);
      if (!focusWriteEditor()) requestWriteFocus();
      return;
    }
    if (mode !== current && document.activeElement instanceof HTMLButtonElement) document.activeElement.blur();
    setMode(mode);
  }

  if (isNarrow) {
    return (
      <Select
        quiet
        label={t("modes.label")}
        value={current}
        options={MODES.map((value) => ({ value, text: t(`modes.${value}`) }))}
        onChange={show}
        onKeyDownCapture={keepClosedListFromLetters}
      />
    );
  }
  return (
    <nav aria-label={t("modes.label")}>
      {MODES.map((mode) => (
        <button
          key={mode}
          type="button"
          className="mlv-tab"
          aria-pressed={mode === current}
          title={mode === "maps" ? t("maps.modeHint") : undefined}
          onClick={() => show(mode)}
        >
          {t(`modes.${mode}`)}
        </button>
      ))}
    </nav>
  );
}

/** The first letter of "Escribir" would lead to the author's text at once, and the next ones stand in it. */
function keepClosedListFromLetters(press: KeyboardEvent<HTMLSelectElement>): void {
  const isLetter = /^\p{L}$/u.test(press.key) && !press.altKey && !press.ctrlKey && !press.metaKey;
  if (isLetter && !press.currentTarget.matches(":open")) press.preventDefault();
}

function WriteTools() {
  const { inspectorOpen, toggleInspector, toggleImmersive, setExportOpen, setExportScope } = useWorkspace();

  function exportScenes(): void {
    setExportScope(null);
    setExportOpen(true);
  }

  return (
    <>
      <LayOutButton />
      <IconButton
        icon={<WordIcon />}
        label={t("exportScenes.button")}
        hint={t("exportScenes.hint")}
        onClick={exportScenes}
      />
      <IconButton
        icon={<PanelIcon />}
        label={t("panelToggle.label")}
        hint={t("panelToggle.hint")}
        pressed={inspectorOpen}
        onClick={toggleInspector}
      />
      <IconButton
        icon={<ExpandIcon />}
        label={t("immersive.enter")}
        hint={t("immersive.hint")}
        onClick={toggleImmersive}
      />
      <ToolRule />
    </>
  );
}

/** Brings the book that the author is in to be laid out, and opens it there. */
function LayOutButton() {
  const { bring } = useController().layouts;
  const book = useProject(({ manifest, selectedId }) => manifest && selectedId && bookOf(manifest.binder, selectedId));
  if (!book) return null;
  const name = book.role === "manuscript" ? t("layoutScreen.wholeManuscript") : book.title;

  async function layOut(bookId: string): Promise<void> {
    const layout = await bring(bookId);
    const { setLayoutId, setMode } = useWorkspace.getState();
    if (layout) setLayoutId(layout.id);
    setMode("layout");
  }

  return (
    <IconButton
      label={t("layoutScreen.send", { name })}
      hint={t("layoutScreen.sendHint")}
      onClick={() => void layOut(book.id)}
    >
      {t("layoutScreen.sendShort")}
    </IconButton>
  );
}

function SaveStatus() {
  const state = useSaveState();
  return (
    <span role="status" className={`mlv-save-status mlv-save-status--${state}`}>
      {t(`save.${state}`)}
    </span>
  );
}

function ProjectsButton() {
  const { closeProject } = useController();
  return (
    <IconButton hint={t("header.closeProject")} onClick={() => void closeProject()}>
      {t("header.projects")}
    </IconButton>
  );
}
