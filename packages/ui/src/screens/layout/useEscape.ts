import { isInDialog, isPlainEscape, keepPress, useWindowKeys } from "@marlevo/kit";

/** Escape closes what is open, wherever the keyboard is, before it leads back to writing. */
export function useEscape(isOpen: boolean, close: () => void): void {
  useWindowKeys("middle", (press) => {
    if (!isOpen || press.defaultPrevented || !isPlainEscape(press) || isInDialog(press)) return;
    keepPress(press);
    close();
  });
}
