/*
 * Adds links to the chosen thing and lists those it has, where each can be removed and, in a
 * network, given a word. Links are stored with a direction, and "child" exists only here: the form
 * turns it into a parent link with its ends swapped, and the list turns it back. Changes go
 * through `edit`, while a refusal stays in this component's state.
 */
import {
  type AddLinkResult,
  addLink,
  type GraphData,
  type GraphLink,
  type LinkKind,
  MAX_TITLE,
  removeLink,
  updateLink,
} from "@marlevo/core";
import { Button, Field, focusNeighbour, IconButton, leaveOnEnter, Select, TextInput, useDraft } from "@marlevo/kit";
import { type FormEvent, useDeferredValue, useState } from "react";
import { t } from "../../../../i18n/t";
import type { BoardEdit } from "../editor/useBoard";
import "./LinkSection.css";

const TREE_CHOICES = ["parent", "child", "partner"] as const;
const NETWORK_CHOICES = ["ally", "enemy", "cause", "related"] as const;

/** A link as it reads from the chosen thing: "child" is a parent's link from the other end. */
type Choice = LinkKind | "child";

/**
 * Stands in for the things at the first rendering; the real list follows in a deferred one.
 */
const NOT_YET: LinkSectionProps["things"] = [];

/**
 * Drawn from the result type of `addLink`, so a new reason there becomes part of it by itself.
 */
type Refusal = Extract<AddLinkResult, { ok: false }>["reason"];

interface LinkSectionProps {
  readonly isTree: boolean;
  readonly links: readonly GraphLink[];
  readonly things: readonly { readonly id: string; readonly name: string }[];
  readonly edit: BoardEdit<GraphData>;
  readonly chosenId: string;
}

/** Ties the chosen thing to others, and lists what it is tied to. */
export function LinkSection({ isTree, links, things, edit, chosenId }: LinkSectionProps) {
  // Must be one of the choices offered for this sort of board.
  const [choice, setChoice] = useState<Choice>(isTree ? "parent" : "ally");
  const [pickedId, setPickedId] = useState("");
  const [label, setLabel] = useState("");
  // Kept with the thing it was about, so that the message does not show under another one.
  const [refused, setRefused] = useState<{ readonly id: string; readonly reason: Refusal }>();
  // There may be hundreds, and a hand that begins to drag does not wait for their list.
  const others = useDeferredValue(things, NOT_YET).filter(({ id }) => id !== chosenId);
  const targetId = others.some(({ id }) => id === pickedId) ? pickedId : ""; // it may be the chosen one by now, or gone
  // The chosen thing may stand at either end.
  const own = links.filter(({ from, to }) => from === chosenId || to === chosenId);

  function link(event: FormEvent): void {
    event.preventDefault();
    if (!targetId) return;
    // With A chosen and B picked, "parent" stores a link from A to B and "child" one from B to A,
    // both of the kind "parent".
    const [from, to] = choice === "child" ? [targetId, chosenId] : [chosenId, targetId];
    const kind = choice === "child" ? "parent" : choice;
    edit((graph) => {
      // `edit` only answers true or false, so the reason is caught in here. This relies on the
      // change being run once and at once, as `useBoardEdit` does.
      const result = addLink(graph, { from, to, kind, label });
      setRefused(result.ok ? undefined : { id: chosenId, reason: result.reason });
      // A refused word stays in its field, so that it can be sent again with another target or
      // kind.
      if (result.ok) setLabel("");
      // Giving back the same graph tells `edit` that nothing changed, so a refusal stores nothing.
      return result.ok ? result.data : graph;
    });
  }

  return (
    <>
      <form className="mlv-board-form" onSubmit={link}>
        <h3 className="mlv-heading">{t("boards.graph.linkTitle")}</h3>
        <Select
          label={t("boards.graph.linkKind")}
          value={choice}
          options={(isTree ? TREE_CHOICES : NETWORK_CHOICES).map((value) => ({ value, text: textOf(value) }))}
          onChange={setChoice}
        />
        <Select
          label={t("boards.graph.linkTarget")}
          value={targetId}
          options={[
            { value: "", text: t("boards.graph.chooseTarget") },
            ...others.map(({ id, name }) => ({ value: id, text: name })),
          ]}
          onChange={setPickedId}
        />
        {!isTree && (
          <Field label={t("boards.graph.linkLabel")}>
            <TextInput
              own
              maxLength={MAX_TITLE}
              value={label}
              onChange={(event) => setLabel(event.currentTarget.value)}
            />
          </Field>
        )}
        <Button type="submit" disabled={!targetId}>
          {t("boards.graph.linkButton")}
        </Button>
        {refused?.id === chosenId && (
          <p role="alert" className="mlv-field__error">
            {t(`boards.graph.problem.${refused.reason}`)}
          </p>
        )}
      </form>
      {own.length > 0 && (
        <ul aria-label={t("boards.graph.links")} className="mlv-ties">
          {own.map((each) => {
            const otherId = each.from === chosenId ? each.to : each.from;
            // Looked up in the current things and not in the deferred ones, so the names are there
            // from the first rendering. A dash stands for a thing that cannot be found.
            const name = things.find(({ id }) => id === otherId)?.name ?? "—";
            // Undoes the swap made in `link`: a parent link that ends at the chosen thing reads as
            // "child" from here.
            const kind = each.kind === "parent" && each.to === chosenId ? "child" : each.kind;
            return <LinkRow key={each.id} link={each} kind={textOf(kind)} name={name} labelled={!isTree} edit={edit} />;
          })}
        </ul>
      )}
    </>
  );
}

function textOf(choice: Choice): string {
  // Each choice needs a text of its own under this key, "child" included.
  return t(`boards.graph.kinds.${choice}`);
}

interface LinkRowProps {
  readonly link: GraphLink;
  readonly kind: string;
  /** Of what stands at the other end. */
  readonly name: string;
  /**
   * True in a network only; a tree's links show no field for a word.
   */
  readonly labelled: boolean;
  readonly edit: BoardEdit<GraphData>;
}

function LinkRow({ link: { id, label = "" }, kind, name, labelled, edit }: LinkRowProps) {
  // Names the link by its id and not by its place in the list, which may have changed while the
  // word was typed. A link without a label starts from an empty text.
  const draft = useDraft<HTMLInputElement>(label, (typed) => edit((graph) => updateLink(graph, id, { label: typed })));
  return (
    <li>
      <span className="mlv-cut" title={name}>
        {kind}: <span className="mlv-own">{name}</span>
      </span>
      <IconButton
        aria-label={t("boards.graph.removeLinkWith", { name })}
        onClick={({ currentTarget }) => {
          // Has to come before the removal, while the row still stands among its neighbours.
          focusNeighbour(currentTarget.closest("li"));
          edit((graph) => removeLink(graph, id));
        }}
      >
        {t("boards.graph.removeLink")}
      </IconButton>
      {labelled && (
        <input
          className="mlv-ties__word mlv-snippet"
          aria-label={t("boards.graph.linkLabelOf", { name })}
          placeholder={t("boards.graph.linkLabel")}
          maxLength={MAX_TITLE}
          onKeyDown={leaveOnEnter}
          {...draft}
        />
      )}
    </li>
  );
}
