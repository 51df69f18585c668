import { readStored, writeStored } from "../../state/localStore";

// How the author left a layout.

/** From 0. */
export function storedPage(layoutId: string): number {
  const page = Number(readStored(pageKey(layoutId)));
  return Number.isInteger(page) && page > 0 ? page : 0;
}

export function storePage(layoutId: string, page: number): void {
  writeStored(pageKey(layoutId), String(page));
}

/** undefined until the author has chosen one. */
export function storedZoom(layoutId: string): number | undefined {
  const zoom = Number(readStored(zoomKey(layoutId)));
  return zoom >= 0.1 && zoom <= 2 ? zoom : undefined;
}

export function storeZoom(layoutId: string, zoom: number): void {
  writeStored(zoomKey(layoutId), String(zoom));
}

function pageKey(layoutId: string): string {
  return `marlevo.layoutPage.${layoutId}`;
}

function zoomKey(layoutId: string): string {
  return `marlevo.layoutZoom.${layoutId}`;
}
