import { useEffect } from "react";
import { useController } from "../../state/useProject";

/** A file dropped where nothing takes one would vanish without a word. */
export function useStrayFiles(): void {
  const { refuseFiles } = useController();
  useEffect(() => {
    function onDragOver(event: DragEvent): void {
      const isOverText = event.target instanceof Element && event.target.closest(".ProseMirror");
      if (!isOverText || !holdsFiles(event)) return;
      event.preventDefault();
      event.stopPropagation(); // else the editor would show a line where the file won't land
    }
    function onDrop(event: DragEvent): void {
      if (holdsFiles(event) && !event.defaultPrevented) refuseFiles();
    }
    window.addEventListener("dragover", onDragOver, { capture: true });
    window.addEventListener("drop", onDrop);
    return () => {
      window.removeEventListener("dragover", onDragOver, { capture: true });
      window.removeEventListener("drop", onDrop);
    };
  }, [refuseFiles]);
}

function holdsFiles({ dataTransfer }: DragEvent): boolean {
  return dataTransfer?.types.includes("Files") ?? false;
}
