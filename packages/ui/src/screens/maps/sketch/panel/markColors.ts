/** The inks offered for icons and texts. The last one is for dark grounds. */
export const MARK_COLORS = [
  "#4a3f2c",
  "#7a3b3b",
  "#2f5d3a",
  "#2f4f7a",
  "#6b4a8a",
  "#a0652a",
  "#1f1f1f",
  "#f6f1e1",
] as const;
