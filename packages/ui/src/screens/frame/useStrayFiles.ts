import { useEffect } from "react";
import { useController } from "../../state/useProject";

/** A file dropped where nothing takes one would vanish without a word, and so would a picture pasted into a text. */
export function useStrayFiles(): void {
  const { refuseFiles, refusePictures } = useController();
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
    function onPaste({ target, clipboardData }: ClipboardEvent): void {
      const isIntoText = target instanceof Element && target.closest(".ProseMirror");
      if (isIntoText && clipboardData && holdsPicture(clipboardData)) refusePictures();
    }
    window.addEventListener("dragover", onDragOver, { capture: true });
    window.addEventListener("drop", onDrop);
    window.addEventListener("paste", onPaste);
    return () => {
      window.removeEventListener("dragover", onDragOver, { capture: true });
      window.removeEventListener("drop", onDrop);
      window.removeEventListener("paste", onPaste);
    };
  }, [refuseFiles, refusePictures]);
}

function holdsFiles({ dataTransfer }: DragEvent): boolean {
  return dataTransfer?.types.includes("Files") ?? false;
}

/** Some programs put a picture of the words beside them, which says nothing. */
function holdsPicture(copied: DataTransfer): boolean {
  const isAlone = copied.types.every((type) => type === "Files");
  const isPicture = copied.files[0]?.type.startsWith("image/") ?? false;
  return (isAlone && isPicture) || /<img\b/i.test(copied.getData("text/html"));
}
