import { drawnMaps } from "@marlevo/core";
import { IconButton, LineButton, MenuIcon, Popover, SideNav, Strip, useNarrowWindow } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { CATEGORIES, type LoreSection } from "./loreSections";

export interface LoreMenuProps {
  readonly sections: readonly LoreSection[];
  readonly current: LoreSection;
  readonly onChoose: (section: string) => void;
}

/** The sections of the lore, at the left or folded into a bar. A map that is being drawn has the whole width. */
export function LoreMenu({ sections, current, onChoose }: LoreMenuProps) {
  const { loreNavCollapsed, setLoreNavCollapsed, sketchOpenId } = useWorkspace();
  const isNarrow = useNarrowWindow();
  const isDrawing = useProject(({ boards }) => drawnMaps(boards).some(({ id }) => id === sketchOpenId));

  function drawMenu(choose: (section: string) => void, fold?: () => void) {
    return (
      <SideNav
        label={t("lore.nav")}
        entries={sections.map(({ id, name, waiting }) => ({
          value: id,
          text: waiting ? `${name} (${waiting})` : name,
          apart: id === firstTool?.id,
        }))}
        current={current.id}
        onChoose={choose}
        foot={
          <>
            <LineButton current={current === CATEGORIES} onClick={() => choose(CATEGORIES.id)}>
              + {CATEGORIES.name}
            </LineButton>
            {fold && <LineButton onClick={fold}>« {t("lore.navHide")}</LineButton>}
          </>
        }
      />
    );
  }

  const firstTool = sections.find(({ shows }) => shows.page === "boards" || shows.page === "images");
  const isFolded =
    isNarrow || loreNavCollapsed || (current.shows.page === "boards" && current.shows.kind === "sketch" && isDrawing);
  if (!isFolded) return drawMenu(onChoose, () => setLoreNavCollapsed(true));
  return (
    <Strip className="mlv-lore__bar">
      <Popover label={t("lore.navOpen")} icon={<MenuIcon />} text={t("lore.navOpen")}>
        {(close) =>
          drawMenu((section) => {
            close();
            onChoose(section);
          })
        }
      </Popover>
      <span className="mlv-heading mlv-cut">{current.name}</span>
      {loreNavCollapsed && !isNarrow && (
        <IconButton onClick={() => setLoreNavCollapsed(false)}>{t("lore.navPin")}</IconButton>
      )}
    </Strip>
  );
}
