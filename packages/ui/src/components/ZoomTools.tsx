import { type DrawingView, IconButton, useZoom } from "@marlevo/kit";
import { t } from "../i18n/t";
import "./ZoomTools.css";

/** − and + around the zoom of a drawing, which goes back to the whole when it is pressed. */
export function ZoomTools({ view }: { readonly view: DrawingView }) {
  const percent = Math.round(useZoom(view) * 100);
  return (
    <>
      <IconButton label={t("boards.zoomOut")} onClick={() => view.zoomBy(1 / 1.25)}>
        −
      </IconButton>
      <IconButton
        className="mlv-zoom"
        label={t("boards.zoomReset")}
        hint={t("boards.zoomReset")}
        onClick={() => view.reset()}
      >
        {`${percent} %`}
      </IconButton>
      <IconButton label={t("boards.zoomIn")} onClick={() => view.zoomBy(1.25)}>
        +
      </IconButton>
    </>
  );
}
