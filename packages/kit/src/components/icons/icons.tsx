import type { ReactNode } from "react";
import { Glyph, type IconProps } from "./Glyph";

// Going somewhere
export const BackIcon = icon("M13 8H3M7 4 3 8l4 4");
export const ForwardIcon = icon("M3 8h10M9 4l4 4-4 4");
export const MenuIcon = icon("M2.25 4h11.5M2.25 8h11.5M2.25 12h11.5");
export const CloseIcon = icon("m4 4 8 8M12 4l-8 8");
export const CheckIcon = icon("M2.75 8.5 6.25 12l7-7.75");

// Small signs beside a text
const SMALL: IconProps = { width: 10, height: 10, viewBox: "0 0 10 10", strokeWidth: 1.6 };
const SOLID: IconProps = { ...SMALL, fill: "currentColor", stroke: "none" };
export const ChevronDown = icon("M1.5 3.5 5 7l3.5-3.5", SMALL);
export const ChevronRight = icon("M3.5 1.5 7 5 3.5 8.5", SMALL);
export const UpIcon = icon("M5 2 8.6 8H1.4z", SOLID);
export const DownIcon = icon("M5 8 1.4 2h7.2z", SOLID);
export const RemoveIcon = icon("m2 2 6 6M8 2 2 8", { ...SMALL, width: 8, height: 8, strokeWidth: 1.5 });

// Header and status bar
export const WordIcon = icon("M9.25 1.75h-5.5v12.5h8.5v-9.5zM9.25 1.75v3h3M5.75 8.25l1 3.25L8 9l1.25 2.5 1-3.25");
export const PdfIcon = icon("M9.25 1.75h-5.5v12.5h8.5v-9.5zM9.25 1.75v3h3M8 7v4.5M6.25 9.75 8 11.5l1.75-1.75");
export const PanelIcon = icon(`${box(1.75, 2.75, 12.5, 10.5)}M10 2.75v10.5`);
export const ExpandIcon = icon("M2.5 5.75V2.5h3.25M10.25 2.5h3.25v3.25M13.5 10.25v3.25h-3.25M5.75 13.5H2.5v-3.25");
export const ShrinkIcon = icon("M5.75 2.5v3.25H2.5M13.5 5.75h-3.25V2.5M10.25 13.5v-3.25h3.25M2.5 10.25h3.25v3.25");
export const KeyboardIcon = icon(
  `${box(1.25, 3.75, 13.5, 8.5)}M4.25 6.75h.01M6.75 6.75h.01M9.25 6.75h.01M11.75 6.75h.01M5.25 9.5h5.5`,
);
export const SoundIcon = icon(
  "M2.25 6.25v3.5H4.5L8 12.75v-9.5L4.5 6.25zM10.5 6a2.8 2.8 0 0 1 0 4M12.25 4.25a5.3 5.3 0 0 1 0 7.5",
);
export const SilenceIcon = icon("M2.25 6.25v3.5H4.5L8 12.75v-9.5L4.5 6.25zM10.75 6.25l3.5 3.5M14.25 6.25l-3.5 3.5");
export const ClockIcon = icon(`${circle(8, 8, 5.75)}M8 4.75V8l2.25 1.5`);

// Rows
export const PencilIcon = icon("m3 13 .75-2.9 6.85-6.85 2.15 2.15-6.85 6.85zM9.1 4.75l2.15 2.15");
export const TrashIcon = icon("M2.75 4.5h10.5M6.25 4.25v-1.5h3.5v1.5M4.25 4.5l.6 8.75h6.3l.6-8.75");
export const RestoreIcon = icon("M2.75 2.75V6H6M3 6a5.5 5.5 0 1 1-.5 2.75");

// Writing
export const BoldIcon = icon(
  "M4.75 2.75v10.5M4.75 2.75h3.5a2.45 2.45 0 0 1 0 4.9h-3.5M4.75 7.65H9a2.8 2.8 0 0 1 0 5.6H4.75",
  { strokeWidth: 2.2 },
);
export const ItalicIcon = icon("M7 2.75h5M4 13.25h5M9.5 2.75l-3 10.5");
export const UnderlineIcon = icon("M4.25 2.25v4.5a3.75 3.75 0 0 0 7.5 0v-4.5M3.25 13.75h9.5");
export const SearchIcon = icon(`${circle(6.75, 6.75, 4)}M9.75 9.75l4 4`);
export const FindTitlesIcon = icon(
  `M1.75 5V2.75h8V5M5.75 2.75v10.5M4 13.25h3.5${circle(11, 9.5, 2.25)}M12.65 11.15l1.85 1.85`,
);
export const BookmarkIcon = icon("M4.25 2.25h7.5v11.5L8 10.5l-3.75 3.25z");
export const SceneBreakIcon = icon("", {}, <path strokeWidth="2.6" d="M3.25 8h.01M8 8h.01M12.75 8h.01" />);
export const ClearStylesIcon = icon("M2.25 3.5h11.5M2.25 7.25h7M2.25 11h4M10 10l3.75 3.75M13.75 10 10 13.75");
export const SplitIcon = icon("M3.5 5.75v-3.5h9v3.5M3.5 10.25v3.5h9v-3.5M1.25 8h13.5", { strokeDasharray: "2 1.6" });
export const UndoIcon = icon("M5.75 2.5 2.75 5.5l3 3M3 5.5h7a3.75 3.75 0 0 1 0 7.5H6.5");
export const RedoIcon = icon("m10.25 2.5 3 3-3 3M13 5.5H6a3.75 3.75 0 0 0 0 7.5h3.5");

// Pages
export const PageAddBeforeIcon = icon(`${box(7.25, 2.25, 7, 11.5, 1)}M4.75 8h-3M3.5 6l-2 2 2 2`);
export const PageAddAfterIcon = icon(`${box(1.75, 2.25, 7, 11.5, 1)}M11.25 8h3M12.5 6l2 2-2 2`);
export const PageRemoveIcon = icon(`${box(1.75, 2.25, 7, 11.5, 1)}M11.5 2.25l2.75 2.75M14.25 2.25 11.5 5`);
export const SpreadsIcon = icon(`${box(1.25, 2.75, 6, 10.5, 1)}${box(8.75, 2.75, 6, 10.5, 1)}`);
export const SinglePageIcon = icon(`${box(3.75, 1.75, 8.5, 12.5, 1)}M6.25 5.25h3.5M6.25 7.75h3.5`);
export const GuidesIcon = icon(
  box(2.75, 1.75, 10.5, 12.5, 1),
  {},
  <path strokeDasharray="1.6 1.4" d="M5.5 4.5h5v7h-5z" />,
);
export const AlignLeftIcon = icon("M2.25 3.25h11.5M2.25 6.5h7M2.25 9.75h11.5M2.25 13h7");
export const AlignCenterIcon = icon("M2.25 3.25h11.5M4.5 6.5h7M2.25 9.75h11.5M4.5 13h7");
export const AlignRightIcon = icon("M2.25 3.25h11.5M6.75 6.5h7M2.25 9.75h11.5M6.75 13h7");
export const AlignJustifyIcon = icon("M2.25 3.25h11.5M2.25 6.5h11.5M2.25 9.75h11.5M2.25 13h11.5");

// Frames on a page
export const CropIcon = icon("M4.25 1.5v10.25H14.5M1.5 4.25h10.25V14.5");
export const WholeImageIcon = icon(
  box(4.75, 5.25, 6.5, 5.5, 0),
  {},
  <path strokeDasharray="1.6 1.4" d="M1.75 2.75h12.5v10.5H1.75z" />,
);
export const KeepRatioIcon = icon(`${box(1.75, 3.25, 12.5, 9.5, 1)}M4.5 10.25l7-4.5M4.5 8v2.25H7M11.5 8V5.75H9`);
export const FillPageIcon = icon(
  `${box(3.75, 1.75, 8.5, 12.5, 1)}M3.75 11.5l3-3 5.5 5.25M9 7.5l3.25 3`,
  {},
  <path strokeWidth="2" d="M7 4.75h.01" />,
);
export const SpreadImageIcon = icon(
  `${box(1.25, 2.75, 13.5, 10.5, 1)}M8 2.75v10.5M1.25 10.5l3.5-3L8 10.25l3-2.5 3.75 3`,
);
export const LayerUpIcon = icon("M2.25 9.25 8 12.25l5.75-3M8 9.25V2.5M5.5 5 8 2.5 10.5 5");
export const LayerDownIcon = icon("M2.25 6.75 8 3.75l5.75 3M8 6.75v6.75M5.5 11 8 13.5l2.5-2.5");

// Tools for pages, larger than the others
const LARGE: IconProps = { width: 20, height: 20, viewBox: "0 0 24 24", strokeWidth: 1.6 };
export const PointerIcon = icon("M6 3.5 18 13l-5.6.7L9.5 19z", LARGE);
export const HandIcon = icon(
  "M8 13V6.25a1.4 1.4 0 0 1 2.8 0V11M10.8 10.5V4.75a1.4 1.4 0 0 1 2.8 0v5.75M13.6 10.75V6a1.4 1.4 0 0 1 2.8 0v7.5c0 4-2 7-5.6 7-3 0-4.2-1.6-5.4-4.2l-1.6-3.4c-.7-1.6 1.2-2.6 2.2-1.2L8 14",
  LARGE,
);
export const TypeIcon = icon("M5 7V4.5h14V7M12 4.5v15M9 19.5h6", LARGE);
export const ImageIcon = icon(`${box(3.5, 5, 17, 14)}${circle(8.5, 9.5, 1.5)}M4 17l5-4.5 3.5 3 3-2.5 4.5 4`, LARGE);
export const ShapeIcon = icon(box(4, 5.5, 16, 13, 2), LARGE);

function icon(path: string, own: IconProps = {}, more?: ReactNode) {
  return (props: IconProps) => (
    <Glyph {...own} {...props}>
      {path && <path d={path} />}
      {more}
    </Glyph>
  );
}

function box(x: number, y: number, width: number, height: number, round = 1.5): string {
  const turn = (right: number, down: number) => `a${round} ${round} 0 0 1 ${right * round} ${down * round}`;
  const across = width - 2 * round;
  const along = height - 2 * round;
  return `M${x + round} ${y}h${across}${turn(1, 1)}v${along}${turn(-1, 1)}h${-across}${turn(-1, -1)}v${-along}${turn(1, -1)}z`;
}

function circle(x: number, y: number, radius: number): string {
  return `M${x - radius} ${y}a${radius} ${radius} 0 1 1 ${2 * radius} 0a${radius} ${radius} 0 1 1 ${-2 * radius} 0z`;
}
