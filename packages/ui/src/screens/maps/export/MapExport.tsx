/*
 * Lets the author choose a width and save the drawn map as PNG or PDF. A press reads the live SVG
 * elements out of the refs, hands them to exportMap together with the host's way of saving, and
 * turns whatever comes back into one outcome. That outcome both locks the buttons while a save
 * runs and decides which status line shows.
 */
import { type PdfExportResult, reasonOf, SKETCH_H, SKETCH_W } from "@marlevo/core";
import { Button, Disclosure, Select, useHeldKeyboard } from "@marlevo/kit";
import type { ProjectFont } from "@marlevo/layout-ui";
import { type RefObject, useRef, useState } from "react";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { exportMap, type MapExportRequest } from "./exportMap";
import "./MapExport.css";

interface MapExportProps {
  /** Of the file. */
  readonly name: string;
  readonly main: RefObject<SVGSVGElement | null>;
  /**
   * PlanEditor gives none; the export then holds the main drawing alone.
   */
  readonly sea?: RefObject<SVGSVGElement | null>;
  readonly fonts?: readonly ProjectFont[];
}

/**
 * A saved file is told from an Error by its `path`. When the author chooses no file the outcome is
 * "none" again, so nothing is announced.
 */
type Outcome = "none" | "working" | Error | PdfExportResult;

/** Saves the map that is on screen as a picture, or as a page for the book. */
export function MapExport({ name, main, sea, fonts = [] }: MapExportProps) {
  const { host } = useController();
  const [widthPx, setWidthPx] = useState<number>(3000);
  const [outcome, setOutcome] = useState<Outcome>("none");
  const buttons = useRef<HTMLDivElement>(null);
  // A press disables the very button that may hold the focus. The hook gets the group around both,
  // which stays enabled, and the page test expects the focus on the button afterwards.
  useHeldKeyboard(buttons);

  async function save(format: MapExportRequest["format"]): Promise<void> {
    if (!main.current) return;
    setOutcome("working");
    const map = { main: main.current, sea: sea?.current, name, format, widthPx, fonts, send: host.exportPdf };
    // Success and failure both become a value here, so a failed save can't leave the buttons
    // locked. exportMap is async, so even an error thrown while the map is serialized arrives as a
    // rejection.
    setOutcome(
      await exportMap(map).then(
        (saved) => saved ?? "none",
        (error) => new Error(reasonOf(error)),
      ),
    );
  }

  return (
    <Disclosure open title={t("boards.sketch.export")} className="mlv-desk__fold">
      <Select
        label={t("boards.sketch.exportSize")}
        value={widthPx}
        options={WIDTHS_PX.map((width) => ({
          value: width,
          // As cameras and printers write it, without points between thousands.
          text: t("boards.sketch.exportPx", {
            width: `${width}`,
            height: `${Math.round((width * SKETCH_H) / SKETCH_W)}`,
          }),
        }))}
        onChange={setWidthPx}
      />
      <div ref={buttons} tabIndex={-1} className="mlv-map-export">
        <Button disabled={outcome === "working"} onClick={() => void save("png")}>
          {t("boards.sketch.exportPng")}
        </Button>
        <Button disabled={outcome === "working"} onClick={() => void save("pdf")}>
          {t("boards.sketch.exportPdf")}
        </Button>
        <p role="status" className="mlv-small">
          {outcome === "working" && t("security.exporting")}
          {typeof outcome === "object" && "path" in outcome && t("boards.sketch.exported", { path: outcome.path })}
          {outcome instanceof Error && t("boards.sketch.exportFailed", { message: outcome.message })}
        </p>
      </div>
    </Disclosure>
  );
}

/**
 * The height in the list follows from the sheet's proportions of 400 to 260: a width of 3000 is
 * offered with a height of 1950.
 */
const WIDTHS_PX = [2000, 3000, 4000, 6000] as const;
