import { type AssetRecord, isDeleted } from "@marlevo/core";
import { familyName } from "@marlevo/layout-engine";
import { useEffect, useMemo, useRef, useState } from "react";
import { loadBundledFont } from "./bundledFonts";

/** A font file that the author added to the project. */
export interface ProjectFont {
  readonly id: string;
  readonly name: string;
  readonly family: string;
  readonly weight: number;
  readonly italic: boolean;
}

/** The fonts that a screen can draw with. It stays the same object until they change. */
export interface ProjectFontSupport {
  readonly fonts: readonly ProjectFont[];
  /** Another number whenever letters may look different than before: then pages are measured anew. */
  readonly version: number;
  /** Loads what a list needs to show these families. */
  preview(families: readonly string[]): void;
  /** Loads all that a text in these families needs. */
  ensure(families: readonly string[]): Promise<void>;
  /** Lets the author choose font files to add to the project. */
  add(): Promise<unknown>;
  remove(id: string): Promise<unknown>;
}

/** The fonts among the project's files, and the ways to them. */
export interface FontFiles extends Pick<ProjectFontSupport, "add" | "remove"> {
  readonly assets: readonly AssetRecord[];
  load(id: string): Promise<{ readonly bytes: Uint8Array }>;
}

/** Makes the project's own fonts known to the window for as long as the screen is open. A file that can't be read is left out. */
export function useProjectFonts({ assets, load, add, remove }: FontFiles): ProjectFontSupport {
  const [version, setVersion] = useState(0);
  const fonts = useMemo(() => assets.filter((asset) => asset.font && !isDeleted(asset)).map(toProjectFont), [assets]);
  const faces = useRef(new Map<string, FontFace>()).current;

  useEffect(() => {
    let isLatest = true;
    const raiseVersion = () => setVersion((before) => before + 1);
    const addFace = async (font: ProjectFont) => {
      const face = await loadFace(font, load).catch(() => null);
      if (!face || !isLatest) return false;
      document.fonts.add(face);
      faces.set(font.id, face);
      return true;
    };
    const gone = [...faces.keys()].filter((id) => !fonts.some((font) => font.id === id));
    for (const id of gone) forget(faces, id);
    if (gone.length > 0) raiseVersion();
    Promise.all(fonts.filter(({ id }) => !faces.has(id)).map(addFace)).then((added) => {
      if (added.includes(true)) raiseVersion();
    });
    return () => {
      isLatest = false;
    };
  }, [fonts, load, faces]);

  useEffect(
    () => () => {
      for (const id of faces.keys()) forget(faces, id);
    },
    [faces],
  );

  return useMemo(
    () => ({
      fonts,
      version,
      add,
      remove,
      preview(families) {
        for (const family of families) loadBundledFont(family, "preview");
      },
      async ensure(families) {
        const news = await Promise.all(families.map((family) => loadBundledFont(family, "full")));
        if (news.includes(true)) setVersion((before) => before + 1);
      },
    }),
    [fonts, version, add, remove],
  );
}

function toProjectFont({ id, name, font }: AssetRecord): ProjectFont {
  return {
    id,
    name,
    family: familyName(font?.family || name),
    weight: font?.weight ?? 400,
    italic: font?.italic ?? false,
  };
}

async function loadFace({ id, family, weight, italic }: ProjectFont, load: FontFiles["load"]): Promise<FontFace> {
  const { bytes } = await load(id);
  const face = new FontFace(family, new Uint8Array(bytes), {
    weight: `${weight}`,
    style: italic ? "italic" : "normal",
  });
  return face.load();
}

function forget(faces: Map<string, FontFace>, id: string): void {
  const face = faces.get(id);
  if (face) document.fonts.delete(face);
  faces.delete(id);
}
