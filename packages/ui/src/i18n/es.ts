import { ambient } from "./es/ambient";
import { app } from "./es/app";
import { assistant } from "./es/assistant";
import { binder } from "./es/binder";
import { boards } from "./es/boards";
import { bookmarks } from "./es/bookmarks";
import { cloud } from "./es/cloud";
import { compile } from "./es/compile";
import { conflicts } from "./es/conflicts";
import { cork } from "./es/cork";
import { creative } from "./es/creative";
import { exportScenes } from "./es/exportScenes";
import { ficha } from "./es/ficha";
import { findBar } from "./es/findBar";
import { format } from "./es/format";
import { glossary } from "./es/glossary";
import { goals } from "./es/goals";
import { header } from "./es/header";
import { home } from "./es/home";
import { immersive } from "./es/immersive";
import { importTexts } from "./es/import";
import { info } from "./es/info";
import { inspector } from "./es/inspector";
import { language } from "./es/language";
import { lastCopy } from "./es/lastCopy";
import { layoutScreen } from "./es/layoutScreen";
import { lock } from "./es/lock";
import { lore } from "./es/lore";
import { magic } from "./es/magic";
import { manuscript } from "./es/manuscript";
import { maps } from "./es/maps";
import { miradela } from "./es/miradela";
import { modes } from "./es/modes";
import { names } from "./es/names";
import { nav } from "./es/nav";
import { notes } from "./es/notes";
import { notice } from "./es/notice";
import { panelToggle } from "./es/panelToggle";
import { pomodoro } from "./es/pomodoro";
import { recover } from "./es/recover";
import { replace } from "./es/replace";
import { returnSpot } from "./es/returnSpot";
import { save } from "./es/save";
import { search } from "./es/search";
import { security } from "./es/security";
import { series } from "./es/series";
import { sheet } from "./es/sheet";
import { shortcuts } from "./es/shortcuts";
import { split } from "./es/split";
import { status } from "./es/status";
import { suggest } from "./es/suggest";
import { theme } from "./es/theme";
import { toolbar } from "./es/toolbar";
import { versions } from "./es/versions";
import { workMarks } from "./es/workMarks";

/** Every text of the interface. One file per group, named after the screen or feature that shows it. */
export const es = {
  app,
  modes,
  maps,
  header,
  save,
  home,
  lock,
  notice,
  magic,
  boards,
  sheet,
  lore,
  exportScenes,
  pomodoro,
  ambient,
  compile,
  assistant,
  panelToggle,
  immersive,
  theme,
  ficha,
  series,
  recover,
  creative,
  names,
  returnSpot,
  findBar,
  replace,
  versions,
  goals,
  cork,
  info,
  bookmarks,
  lastCopy,
  layoutScreen,
  nav,
  shortcuts,
  security,
  language,
  workMarks,
  notes,
  glossary,
  binder,
  toolbar,
  split,
  suggest,
  format,
  manuscript,
  status,
  inspector,
  search,
  cloud,
  conflicts,
  miradela,
  import: importTexts,
};
