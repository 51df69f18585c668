/*
 * Holds what the author wishes and shows six proposals made from it, one for each seed. The
 * options change the wishes, the cards draw from a deferred copy of them, and pressing a card
 * keeps only its number. The map itself is made again from the current wishes and that card's seed
 * when the author confirms, so the same wishes and seed must lead to the same map. A change of
 * kind, genre, building type or batch clears the choice and the name, while the other options
 * leave both.
 */
import { findBuildingType, GENRES } from "@marlevo/core";
import { Button, Dialog, moveFocus, TextInput, ToggleGroup } from "@marlevo/kit";
import { useDeferredValue, useId, useState } from "react";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import "./MagicCreator.css";
import { MapOptions } from "./MapOptions";
import { ProposalCard } from "./ProposalCard";
import { firstOfGenre, firstWishes, propose, WHATS, type Wishes } from "./proposals";

export interface MagicCreatorProps {
  readonly onClose: () => void;
  readonly onCreated: (boardId: string) => void;
}

/**
 * Each number is the key of a card and the end of its seed. Labels count from one, so variant 2 is
 * read out as option 3.
 */
const VARIANTS = [0, 1, 2, 3, 4, 5] as const;

/** Six maps by what the author wishes. One of them becomes an ordinary map to go on with. */
export function MagicCreator({ onClose, onCreated }: MagicCreatorProps) {
  const { boards } = useController();
  const [wishes, setWishes] = useState(firstWishes);
  // Drawn once, when the dialog opens. A new number on each render would change every seed and
  // have all six maps made anew.
  const [batch, setBatch] = useState(() => Math.floor(Math.random() * 1_000_000));
  const [chosen, setChosen] = useState<number>();
  const [name, setName] = useState("");
  const nameId = useId();
  // The pictures follow a moving slider as fast as they can, one by one, and never hold it up.
  const shown = useDeferredValue(wishes);
  // With batch 41 the seeds run from "41-0" to "41-5". The next batch starts at "42-0", so the two
  // share none.
  const seedOf = (variant: number) => `${batch}-${variant}`;

  // Merges into the wishes of this render, not into a queued state. Two calls in one handler would
  // lose the first change, so fields that belong together must come in one call.
  function wish(change: Partial<Wishes>): void {
    setWishes({ ...wishes, ...change });
  }

  function startAgain(): void {
    setChosen(undefined);
    setName("");
  }

  function create(): void {
    // Enter in the name field also comes here, and the disabled button doesn't stop that.
    if (chosen === undefined) return;
    // Uses the current wishes, not the deferred ones, so a picture that lags behind has no say in
    // what is made.
    const proposal = propose(wishes, seedOf(chosen));
    // A name of nothing but spaces counts as none and gives way to that of the proposal.
    onCreated(boards.create("sketch", name.trim() || proposal.name, proposal.data).id);
  }

  return (
    <Dialog
      className="mlv-creator"
      title={t("magic.title")}
      onClose={onClose}
      actions={
        <>
          <label className="mlv-label" htmlFor={nameId}>
            {t("magic.name")}
          </label>
          <TextInput
            id={nameId}
            own
            className="mlv-creator__name"
            maxLength={120}
            placeholder={wishes.what === "building" ? findBuildingType(wishes.type).name : t(`magic.${wishes.what}`)}
            value={name}
            onChange={(event) => setName(event.target.value)}
            onKeyDown={({ key, nativeEvent }) => key === "Enter" && !nativeEvent.isComposing && void create()}
          />
          <Button onClick={onClose}>{t("boards.cancel")}</Button>
          <Button
            onClick={() => {
              setBatch(batch + 1);
              startAgain();
            }}
          >
            {t("magic.again")}
          </Button>
          <Button kind="primary" disabled={chosen === undefined} onClick={create}>
            {t("magic.create")}
          </Button>
        </>
      }
    >
      <p className="mlv-muted">{t("magic.intro")}</p>
      <div className="mlv-creator__line">
        <ToggleGroup
          joined
          label={t("magic.what")}
          options={WHATS.map((value) => ({ value, text: t(`magic.${value}`) }))}
          value={wishes.what}
          onChange={(what) => {
            wish({ what });
            startAgain();
          }}
        />
        <ToggleGroup
          label={t("magic.genre")}
          options={GENRES.map((value) => ({ value, text: t(`magic.genres.${value}`) }))}
          value={wishes.genre}
          onChange={(genre) => {
            // The type, rooms and floors change along with the genre, because the type has to be
            // one that the new genre offers.
            wish({ genre, ...firstOfGenre(genre) });
            startAgain();
          }}
        />
      </div>
      <MapOptions wishes={wishes} onWish={wish} onOtherType={startAgain} />
      <ul className="mlv-creator__offers" aria-label={t("magic.gallery")} onKeyDown={moveFocus}>
        {VARIANTS.map((variant) => (
          <ProposalCard
            key={variant}
            label={t("magic.option", { n: variant + 1 })}
            wishes={shown}
            seed={seedOf(variant)}
            isChosen={variant === chosen}
            onChoose={(proposal) => {
              // The name is filled in only while the field is empty, so what the author typed
              // outlives a change of card.
              setChosen(variant);
              // A quick hand presses a card whose picture is still that of the wishes before.
              if (name === "") setName((shown === wishes ? proposal : propose(wishes, seedOf(variant))).name);
            }}
          />
        ))}
      </ul>
    </Dialog>
  );
}
