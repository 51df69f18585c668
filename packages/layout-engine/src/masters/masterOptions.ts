import type { EdgesMm, LayoutBundle, LayoutDocument, LayoutFrame, LayoutMaster } from "@marlevo/core";
import { currentMargins } from "../format/currentMargins";
import { type PageSide, pageBox } from "../pages/pageGeometry";
import { stamped } from "../pages/stamped";
import { livingStyle } from "../styles/livingStyle";
import { STYLE_IDS } from "../styles/styleIds";
import { FOLIO, folioFrame, HEADER, headerFrame, isManaged, mainFrame, topLineMm } from "./managedFrames";
import { masterSideFrames } from "./masterSides";

/** Where the page number stands; "outside" is the fore edge. */
export const FOLIO_POSITIONS = ["bottom-center", "bottom-outside", "top-outside", "none"] as const;
export type FolioPosition = (typeof FOLIO_POSITIONS)[number];

/** What a master shows on each side. An empty header is none. */
export interface MasterOptions {
  readonly folio: Readonly<Record<PageSide, FolioPosition>>;
  readonly header: Readonly<Record<PageSide, string>>;
}

export interface MasterOptionsPatch {
  readonly folio?: Partial<MasterOptions["folio"]>;
  readonly header?: Partial<MasterOptions["header"]>;
}

export function masterOptionsOf({ document, masters }: LayoutBundle, masterId: string): MasterOptions {
  const master = masters.find(({ id }) => id === masterId);
  const [right, left] = [masterSideFrames(document, master, "right"), masterSideFrames(document, master, "left")];
  const { height } = document.defaultPageSize;
  return {
    folio: { right: folioOf(right, "right", height), left: folioOf(left, "left", height) },
    header: { right: headerOf(right), left: headerOf(left) },
  };
}

/** From then on the left side no longer mirrors the right one. */
export function setMasterOptions(
  bundle: LayoutBundle,
  masterId: string,
  { folio, header }: MasterOptionsPatch,
  now = new Date(),
): LayoutBundle {
  const { document, masters } = bundle;
  if (!masters.some(({ id }) => id === masterId)) return bundle;
  const current = masterOptionsOf(bundle, masterId);
  const options = { folio: { ...current.folio, ...folio }, header: { ...current.header, ...header } };
  const margins = currentMargins(bundle);
  return {
    ...withHeaderStyle(bundle),
    masters: masters.map((master) =>
      master.id === masterId ? rebuildMaster(document, margins, master, options, now) : master,
    ),
  };
}

/** Makes the engine's own frames anew and keeps the author's. */
export function rebuildMaster(
  document: LayoutDocument,
  margins: EdgesMm,
  master: LayoutMaster,
  options: MasterOptions,
  now: Date,
): LayoutMaster {
  const framesOn = (side: PageSide): readonly LayoutFrame[] => {
    const box = pageBox(document.defaultPageSize, margins, side);
    const [folio, header] = [options.folio[side], options.header[side]];
    return [
      mainFrame(box),
      ...(header.trim() === "" ? [] : [headerFrame(box, header, folio === "top-outside" ? NUMBER_MM : 0)]),
      ...(folio === "none" ? [] : [{ ...folioFrame(box), ...folioPlace(folio, side, topLineMm(box)) }]),
      ...masterSideFrames(document, master, side).filter((frame) => !isManaged(frame)),
    ];
  };
  return stamped({ ...master, frames: framesOn("right"), leftFrames: framesOn("left") }, now);
}

/** Books that are older than the running header have no style for it. */
export function withHeaderStyle(bundle: LayoutBundle): LayoutBundle {
  const { paragraphStyles } = bundle.styles;
  if (paragraphStyles.some(({ id }) => id === STYLE_IDS.header)) return bundle;
  const header = { ...HEADER_STYLE, basedOn: livingStyle(paragraphStyles, STYLE_IDS.body)?.id };
  return { ...bundle, styles: { ...bundle.styles, paragraphStyles: [...paragraphStyles, header] } };
}

const HEADER_STYLE = {
  id: STYLE_IDS.header,
  name: "Encabezado",
  fontSize: 9,
  lineHeight: 11,
  italic: true,
  align: "center",
  firstLineIndent: 0,
  hyphenate: false,
} as const;

/** Kept free for a page number at the end of the running head. */
const NUMBER_MM = 12;

function folioPlace(folio: FolioPosition, side: PageSide, topMm: number): Partial<LayoutFrame> {
  if (folio === "bottom-center") return { align: "center" };
  return { align: side, ...(folio === "top-outside" && { y: topMm }) };
}

function folioOf(frames: readonly LayoutFrame[], side: PageSide, pageHeightMm: number): FolioPosition {
  const numbers = frames.filter((frame) => frame.autoPageNumber);
  const folio = numbers.find(({ id }) => id === FOLIO) ?? numbers[0];
  if (!folio || folio.hidden) return "none";
  if (folio.y < pageHeightMm / 2) return "top-outside";
  return folio.align === side ? "bottom-outside" : "bottom-center";
}

function headerOf(frames: readonly LayoutFrame[]): string {
  return frames.find(({ id, hidden }) => id === HEADER && !hidden)?.text ?? "";
}
