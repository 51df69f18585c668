import { loadFonts } from "@marlevo/kit";
import type { ReactNode } from "react";
import { createRoot } from "react-dom/client";
import "@marlevo/kit/styles.css";
import { ComponentSheet } from "./ComponentSheet";
import { FurnitureSheet } from "./FurnitureSheet";
import "./gallery.css";
import { MarkSheet } from "./MarkSheet";
import { mirrorStates } from "./mirrorStates";
import { CorkboardScene, HomeScene, LoreScene } from "./PageScenes";
import { WriteScene } from "./WriteScene";

const pages: Record<string, ReactNode> = {
  components: <ComponentSheet />,
  write: <WriteScene show="nothing" />,
  dialog: <WriteScene show="dialog" />,
  menu: <WriteScene show="menu" />,
  corkboard: <CorkboardScene />,
  lore: <LoreScene />,
  home: <HomeScene />,
  furniture: <FurnitureSheet />,
  marks: <MarkSheet />,
};

// http://localhost:5173/?page=write&theme=dark
const wished = new URLSearchParams(location.search);
document.documentElement.dataset.theme = wished.get("theme") ?? "paper";

await loadFonts();
createRoot(document.getElementById("root") as HTMLElement).render(pages[wished.get("page") ?? "components"]);
mirrorStates();
