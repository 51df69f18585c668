import { readStored, writeStored } from "../../state/localStore";

/** The page on which a layout was left, from 0. */
export function storedPage(layoutId: string): number {
  const page = Number(readStored(pageKey(layoutId)));
  return Number.isInteger(page) && page > 0 ? page : 0;
}

export function storePage(layoutId: string, page: number): void {
  writeStored(pageKey(layoutId), String(page));
}

function pageKey(layoutId: string): string {
  return `marlevo.layoutPage.${layoutId}`;
}
