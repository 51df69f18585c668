/*
 * Shows the controls for the kind of map that is wished. The component holds no state: values come
 * from the wishes, and each control reports just the fields it changes, which the owner merges.
 * The ranges of the sliders come from the building type or from the shared continent limits, so
 * they agree with the values that a new type or a fresh dialog starts with.
 */
import { buildingTypesFor, CITY_SIZES, CONTINENT_LIMITS, findBuildingType } from "@marlevo/core";
import { Checkbox, Select, Slider } from "@marlevo/kit";
import { t } from "../../../i18n/t";
import { usualSize, type Wishes } from "./proposals";

export interface MapOptionsProps {
  readonly wishes: Wishes;
  /**
   * Gets only the changed fields; the owner keeps the rest.
   */
  readonly onWish: (change: Partial<Wishes>) => void;
  /** Another kind of building: what was chosen before is no longer there. */
  readonly onOtherType: () => void;
}

/**
 * The whole set of props is passed on, though only the building options make use of `onOtherType`.
 */
export function MapOptions(props: MapOptionsProps) {
  switch (props.wishes.what) {
    case "building":
      return <BuildingOptions {...props} />;
    case "city":
      return <CityOptions {...props} />;
    case "continent":
      return <ContinentOptions {...props} />;
  }
}

/**
 * What is asked depends on the type. A tower has no slider for rooms, and a range of floors such
 * as 1 to 1 leaves nothing to choose, so that slider is left out too.
 */
function BuildingOptions({ wishes, onWish, onOtherType }: MapOptionsProps) {
  const { rooms, floors, tower, garden } = findBuildingType(wishes.type);
  return (
    <div className="mlv-creator__line">
      <Select
        label={t("magic.type")}
        value={wishes.type}
        options={buildingTypesFor(wishes.genre).map(({ id, name }) => ({ value: id, text: name }))}
        onChange={(type) => {
          // Type, rooms and floors go in a single change. With the type alone, the old number of
          // rooms could lie outside the range of the new slider: 12 rooms, say, where the new type
          // ends at 8.
          onWish(usualSize(type));
          // The chosen card and its name belonged to the old type, so both are cleared. The
          // sliders don't do this: a card stays chosen while its map changes.
          onOtherType();
        }}
      />
      {!tower && (
        <Slider
          label={t("magic.rooms", { count: wishes.rooms })}
          aria-label={t("magic.roomsLabel")}
          value={wishes.rooms}
          min={rooms[0]}
          max={rooms[1]}
          onChange={(count) => onWish({ rooms: count })}
        />
      )}
      {floors[0] < floors[1] && (
        <Slider
          label={t(tower ? "magic.towerFloors" : "magic.floors", { count: wishes.floors })}
          aria-label={t("magic.floorsLabel")}
          value={wishes.floors}
          min={floors[0]}
          max={floors[1]}
          onChange={(count) => onWish({ floors: count })}
        />
      )}
      {garden && (
        <Checkbox
          label={t("magic.garden")}
          checked={wishes.garden}
          onChange={(isWished) => onWish({ garden: isWished })}
        />
      )}
    </div>
  );
}

/**
 * The size is one of a fixed list and the river a plain yes or no, so no limits have to be looked
 * up here.
 */
function CityOptions({ wishes, onWish }: MapOptionsProps) {
  return (
    <div className="mlv-creator__line">
      <Select
        label={t("magic.size")}
        value={wishes.size}
        options={CITY_SIZES.map((value) => ({ value, text: t(`magic.sizes.${value}`) }))}
        onChange={(size) => onWish({ size })}
      />
      <Checkbox label={t("magic.river")} checked={wishes.river} onChange={(river) => onWish({ river })} />
    </div>
  );
}

function ContinentOptions({ wishes, onWish }: MapOptionsProps) {
  // The same limits supply the first wishes with their defaults. Only the share of land is stored;
  // the label works out the water from it, so 40 of land reads as 60 of water.
  const { landPct, islands, regions } = CONTINENT_LIMITS;
  return (
    <>
      <div className="mlv-creator__line">
        <Slider
          label={t("magic.land", { land: wishes.landPct, water: 100 - wishes.landPct })}
          aria-label={t("magic.landLabel")}
          value={wishes.landPct}
          min={landPct.min}
          max={landPct.max}
          onChange={(land) => onWish({ landPct: land })}
        />
        <Slider
          label={t("magic.islands", { count: wishes.islands })}
          aria-label={t("magic.islandsLabel")}
          value={wishes.islands}
          min={islands.min}
          max={islands.max}
          onChange={(count) => onWish({ islands: count })}
        />
        <Slider
          label={t("magic.regions", { count: wishes.regions })}
          aria-label={t("magic.regionsLabel")}
          value={wishes.regions}
          min={regions.min}
          max={regions.max}
          onChange={(count) => onWish({ regions: count })}
        />
      </div>
      <Checkbox label={t("magic.icons")} checked={wishes.icons} onChange={(icons) => onWish({ icons })} />
    </>
  );
}
