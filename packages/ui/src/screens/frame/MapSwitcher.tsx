import { type Board, boardSketch, drawnMaps, foldText, mapTrail } from "@marlevo/core";
import { Button, Dialog, EmptyText, LineButton, moveFocus, SearchField } from "@marlevo/kit";
import { type KeyboardEvent, useState } from "react";
import { t } from "../../i18n/t";
import { readRecentMaps, rememberMap } from "../../state/recentMaps";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import "./MapSwitcher.css";

/** From anywhere to one of the drawn maps. */
export function MapSwitcher() {
  const isOpen = useWorkspace((state) => state.mapSwitcherOpen);
  return isOpen && <Panel />;
}

function Panel() {
  const projectId = useProject((state) => state.manifest?.id) ?? "";
  const boards = useProject((state) => state.boards);
  const [query, setQuery] = useState("");
  const { setMode, setSketchOpenId, setMapSwitcherOpen } = useWorkspace();

  const maps = drawnMaps(boards).toSorted((a, b) => a.name.localeCompare(b.name, "es"));
  const matching = maps.filter(({ name }) => foldText(name).includes(foldText(query.trim())));
  const recent = readRecentMaps(projectId).flatMap((id) => matching.find((map) => map.id === id) ?? []);
  const others = matching.filter((map) => !recent.includes(map));

  function open(id: string | null): void {
    if (id) rememberMap(projectId, id);
    setSketchOpenId(id);
    setMode("maps");
    setMapSwitcherOpen(false);
  }

  function onKeyDown(event: KeyboardEvent<HTMLElement>): void {
    if (event.key === "ArrowDown" || event.key === "ArrowUp") moveFocus(event);
  }

  return (
    <Dialog
      data-map-switcher=""
      width={440}
      title={t("maps.switcherTitle")}
      onClose={() => setMapSwitcherOpen(false)}
      actions={
        <>
          <Button onClick={() => open(null)}>{t("maps.newMap")}</Button>
          <Button onClick={() => setMapSwitcherOpen(false)}>{t("maps.close")}</Button>
        </>
      }
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the arrows go from the field to the maps below it */}
      <div className="mlv-map-switcher" onKeyDown={onKeyDown}>
        <SearchField
          label={t("maps.search")}
          value={query}
          onChange={setQuery}
          onKeyDown={(event) => {
            const [first] = [...recent, ...others];
            if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
            event.preventDefault();
            if (first) open(first.id);
          }}
        />
        {matching.length === 0 && <EmptyText>{t(maps.length === 0 ? "maps.empty" : "maps.none")}</EmptyText>}
        <MapList label={t("maps.recent")} maps={recent} boards={boards} onChoose={open} />
        <MapList label={t("maps.all")} maps={others} boards={boards} onChoose={open} />
      </div>
      <p className="mlv-small">{t("maps.hint")}</p>
    </Dialog>
  );
}

interface MapListProps {
  readonly label: string;
  readonly maps: readonly Board[];
  readonly boards: readonly Board[];
  readonly onChoose: (id: string) => void;
}

function MapList({ label, maps, boards, onChoose }: MapListProps) {
  if (maps.length === 0) return null;
  return (
    <section>
      <h3 className="mlv-heading">{label}</h3>
      <ul aria-label={label}>
        {maps.map((map) => (
          <li key={map.id}>
            <LineButton onClick={() => onChoose(map.id)}>
              <CutText className="mlv-own">{map.name}</CutText>
              <CutText className="mlv-small">{namesAbove(map, boards)}</CutText>
              <span className="mlv-small">{t(`boards.sketch.levels.${boardSketch(map).level}`)}</span>
            </LineButton>
          </li>
        ))}
      </ul>
    </section>
  );
}

function CutText({ className, children }: { readonly className: string; readonly children: string }) {
  return (
    <span className={`${className} mlv-cut`} title={children}>
      {children}
    </span>
  );
}

function namesAbove(map: Board, boards: readonly Board[]): string {
  const above = mapTrail(boards, map.id).slice(0, -1);
  return above.map(({ name }) => name).join(" › ");
}
