import type { ReactNode } from "react";
import { PageSheet, type PageSheetProps } from "./PageSheet";
import { PX_PER_MM } from "./pxPerMm";
import { usePixelRatio } from "./usePixelRatio";

interface PageViewProps extends PageSheetProps {
  /** 1 is the size in print. */
  readonly zoom: number;
  /** What lies over the page. It shares its millimetres. */
  readonly children?: ReactNode;
}

/**
 * A page on screen. Neither its zoom nor that of the window lays it out again: it is drawn at the size in print and then
 * scaled as a whole, so every line ends where it will in print.
 */
export function PageView({ zoom, children, ...sheet }: PageViewProps) {
  const pixelRatio = usePixelRatio();
  const { width, height } = sheet.geometry;
  const scale = zoom * PX_PER_MM;
  return (
    <div className="mlv-page-box" data-page={sheet.number} style={{ width: width * scale, height: height * scale }}>
      <div className="mlv-page-scaled" style={{ zoom: 1 / pixelRatio, transform: `scale(${zoom * pixelRatio})` }}>
        <div role="img" aria-label={`Página ${sheet.number}`}>
          {/* Readers of the screen would read out all lines of a picture too. */}
          <div aria-hidden="true">
            <PageSheet {...sheet} />
          </div>
        </div>
        {children}
      </div>
    </div>
  );
}
