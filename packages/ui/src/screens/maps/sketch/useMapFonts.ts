import type { SketchData } from "@marlevo/core";
import { type ProjectFontSupport, useProjectFonts } from "@marlevo/layout-ui";
import { useEffect } from "react";
import { useController, useProject } from "../../../state/useProject";

/** The fonts of the project, with those loaded that the map is written in. */
export function useMapFonts({ font, shapes, paths, marks, labels }: SketchData): ProjectFontSupport {
  const { assets, host } = useController();
  const fonts = useProjectFonts({
    assets: useProject((state) => state.fonts),
    load: host.loadImage,
    add: assets.addFontsFromDialog,
    remove: assets.remove,
  });
  const own = [shapes, paths, marks, labels].flatMap((things) => things.map((thing) => thing.font));
  const families = [...new Set([font, ...own])].filter(Boolean).sort().join("|");
  const { ensure } = fonts;
  useEffect(() => {
    if (families) void ensure(families.split("|"));
  }, [families, ensure]);
  return fonts;
}
