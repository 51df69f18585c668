import { type LayoutBundle, type LayoutFrame, withField } from "@marlevo/core";

/** Every stored frame; those of a master count once. */
export function allFrames({ pages, masters }: LayoutBundle): readonly LayoutFrame[] {
  return [
    ...pages.flatMap((page) => page.frames),
    ...masters.flatMap((it) => [...it.frames, ...(it.leftFrames ?? [])]),
  ];
}

/** Pages and masters without a changed frame stay the same objects. */
export function mapFrames(bundle: LayoutBundle, change: (frame: LayoutFrame) => LayoutFrame): LayoutBundle {
  const changeAll = <List extends readonly LayoutFrame[] | undefined>(frames: List) => {
    const changed = frames?.map(change);
    return changed?.some((frame, index) => frame !== frames?.[index]) ? changed : frames;
  };
  return {
    ...bundle,
    pages: bundle.pages.map((page) => withField(page, "frames", changeAll(page.frames))),
    masters: bundle.masters.map((master) =>
      withField(withField(master, "frames", changeAll(master.frames)), "leftFrames", changeAll(master.leftFrames)),
    ),
  };
}
