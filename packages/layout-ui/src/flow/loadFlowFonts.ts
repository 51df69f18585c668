import type { LayoutStyles } from "@marlevo/core";

/** Every face of every family that the styles name. Lines measured before a face is there would break elsewhere once it is. */
export async function loadFlowFonts({ paragraphStyles, characterStyles }: LayoutStyles): Promise<void> {
  const families = new Set([
    ...[...paragraphStyles, ...characterStyles].map(({ fontFamily }) => fontFamily),
    ...paragraphStyles.map(({ dropCapFamily }) => dropCapFamily),
  ]);
  const faces = [...families].flatMap((family) => (family ? FACES.map((face) => `${face} 12pt ${family}`) : []));
  // A face that can't be loaded is drawn in the next family of its list, and so it is measured.
  await Promise.allSettled(faces.map((face) => document.fonts.load(face, "Aáéíóúñ")));
  await document.fonts.ready;
}

const FACES = ["", "italic", "700", "italic 700"];
