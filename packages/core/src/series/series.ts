import type { RecentProject } from "../store/session";
import { cleanLine } from "../text/cleanLine";
import { compareNames } from "../text/compareTexts";
import { foldText } from "../text/foldText";

/** A series exists only as a name that entries of the recent list carry; the projects themselves know nothing of it. */
type Projects = readonly RecentProject[];

export interface SeriesGroups {
  readonly series: readonly { readonly name: string; readonly members: Projects }[];
  /** Projects without a series, in the order of the list. */
  readonly loose: Projects;
}

export function groupBySeries(list: Projects): SeriesGroups {
  return {
    series: seriesNames(list).map((name) => ({ name, members: members(list, name) })),
    loose: list.filter((project) => !project.series),
  };
}

/** Puts a project last in a series, or takes it out of its own when there is no name. */
export function assignSeries(list: Projects, path: string, series: string | null): Projects {
  const name = cleanSeriesName(series ?? "");
  return list.map((project) => {
    if (project.path !== path) return project;
    if (name === "") return withoutSeries(project);
    const others = members(list, name).filter((other) => other !== project);
    return { ...project, series: nameInUse(list, name) ?? name, seriesOrder: nextPlace(others) };
  });
}

/** Moves a project one place up or down and numbers its series anew. */
export function moveInSeries(list: Projects, path: string, direction: -1 | 1): Projects {
  const project = list.find((entry) => entry.path === path);
  if (!project?.series) return list;
  const before = members(list, project.series);
  const from = before.indexOf(project);
  const ahead = direction === 1 ? before.slice(from + 1) : before.slice(0, from).reverse();
  const neighbour = ahead.find((other) => !other.archived); // passing one that is out of sight would seem to do nothing
  if (!neighbour) return list;
  const to = before.indexOf(neighbour);
  return numbered(list, before.with(from, neighbour).with(to, project), project.series, 0);
}

/** A series that takes the name of another one joins it, behind its books. */
export function renameSeries(list: Projects, from: string, to: string): Projects {
  const name = cleanSeriesName(to);
  if (name === "" || nameInUse(list, from) === undefined) return list;
  const target = sameName(name, from) ? undefined : nameInUse(list, name);
  const place = target === undefined ? 0 : nextPlace(members(list, target));
  return numbered(list, members(list, from), target ?? name, place);
}

export function cleanSeriesName(name: string): string {
  return cleanLine(name, 60);
}

function members(list: Projects, name: string): Projects {
  const place = ({ seriesOrder = Number.POSITIVE_INFINITY }: RecentProject) => seriesOrder;
  return list
    .filter((project) => sameName(project.series, name))
    .sort((a, b) => (place(a) === place(b) ? compareNames(a.title, b.title) : place(a) - place(b)));
}

/** The distinct names, each as the list writes it first. */
function seriesNames(list: Projects): readonly string[] {
  const names = new Map<string, string>();
  for (const { series } of list) {
    if (series && !names.has(foldText(series))) names.set(foldText(series), series);
  }
  return [...names.values()].sort(compareNames);
}

function nameInUse(list: Projects, name: string): string | undefined {
  return seriesNames(list).find((used) => sameName(used, name));
}

function sameName(a: string | undefined, b: string): boolean {
  return a !== undefined && foldText(a) === foldText(b);
}

function withoutSeries({ series: _, seriesOrder: __, ...project }: RecentProject): RecentProject {
  return project;
}

/** Behind the highest place, not at the number of books: places have gaps once a book has left. */
function nextPlace(projects: Projects): number {
  return Math.max(-1, ...projects.map((project) => project.seriesOrder ?? -1)) + 1;
}

function numbered(list: Projects, books: Projects, series: string, firstPlace: number): Projects {
  return list.map((project) => {
    const index = books.indexOf(project);
    return index === -1 ? project : { ...project, series, seriesOrder: firstPlace + index };
  });
}
