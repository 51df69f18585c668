/*
 * Draws the four sections of the styles panel and reports what the author does through callbacks;
 * it changes no style itself, so a change shows only when new props arrive. StylesPanel hands its
 * whole props object to each section, which takes the fields it needs. The only state is in
 * ParagraphStyles: the selected row and the style whose deletion is being asked about, both held
 * as ids and looked up in the current list on each render. While `writing` is given, the rows and
 * character buttons also act on the text at the caret, and keepCaret stops them from taking its
 * focus.
 */
import type { BlockType, LayoutStyles, ParagraphStyle } from "@marlevo/core";
import { Button, CloseIcon, closeOnEscape, IconButton, LineButton, Links, PanelSection, Select } from "@marlevo/kit";
import { fontFamilyCss, type ParagraphStyleUse, resolveStyle } from "@marlevo/layout-engine";
import { type MouseEvent, type ReactNode, useId, useRef, useState } from "react";
import type { ProjectFontSupport } from "../fonts/useProjectFonts";
import type { StyleLabels, StyleText } from "./styleLabels";
import "./StylesPanel.css";
import { styleSummary } from "./styleSummary";

/** The styles of the text at the caret, and the ways to give it others. */
export interface TextStyles {
  /**
   * Compared with the id of each row to put the dot before the current style; null marks no row.
   */
  readonly styleId: string | null;
  /**
   * null disables the button that takes a character style off.
   */
  readonly characterId: string | null;
  readonly apply: (styleId: string) => void;
  /** null takes the character style off. */
  readonly applyCharacter: (styleId: string | null) => void;
}

export interface StylesPanelProps {
  /** As stored, also while a draft is previewed on the pages. */
  readonly styles: LayoutStyles;
  readonly labels: StyleLabels;
  /**
   * Asked when the deletion question is drawn, to name the places that use the style.
   */
  readonly usageOf: (styleId: string) => ParagraphStyleUse;
  /** Only while the author writes on a page. */
  readonly writing?: TextStyles | undefined;
  readonly fonts: ProjectFontSupport;
  /** null: a new one. */
  readonly onEditParagraph: (styleId: string | null) => void;
  /**
   * Here too null asks for a new one.
   */
  readonly onEditCharacter: (styleId: string | null) => void;
  readonly onDuplicateParagraph: (styleId: string) => void;
  /**
   * Called only after the author has confirmed in ConfirmDelete.
   */
  readonly onDeleteParagraph: (styleId: string) => void;
  /**
   * Called straight from the row's remove button; this panel asks no question first.
   */
  readonly onDeleteCharacter: (styleId: string) => void;
  readonly onUse: (type: BlockType, styleId: string) => void;
}

/** The parts of the book whose style the author chooses. */
const USES = [
  ["paragraph", "useParagraph"],
  ["chapterTitle", "useChapterTitle"],
  ["subtitle", "useSubtitle"],
  ["epigraph", "useEpigraph"],
  ["sceneBreak", "useSceneBreak"],
] as const satisfies readonly (readonly [BlockType, StyleText])[];

/** The looks of the book, and the project's own fonts. */
export function StylesPanel(props: StylesPanelProps) {
  return (
    <div className="mlv-styles">
      <ParagraphStyles {...props} />
      <Uses {...props} />
      <CharacterStyles {...props} />
      <ProjectFonts {...props} />
    </div>
  );
}

function ParagraphStyles(props: StylesPanelProps) {
  const { styles, labels, writing, onEditParagraph, onDuplicateParagraph } = props;
  const { paragraphStyles } = styles;
  // An id rather than the style object, so the row stays selected when an edit brings a new object
  // with the same id. An id that has left the list finds nothing, which disables the links below.
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const [deletedId, setDeletedId] = useState<string | null>(null);
  const newStyle = useRef<HTMLButtonElement>(null);
  const selected = paragraphStyles.find(({ id }) => id === selectedId);
  const toDelete = paragraphStyles.find(({ id }) => id === deletedId);

  // Ends the question for both answers. The focus moves first, because the question holds it and
  // would drop it on leaving the page. The button for a new style is a steady target: it is always
  // drawn and never disabled, unlike the remove link, which goes dead once nothing is selected.
  function endDeleting(): void {
    newStyle.current?.focus();
    setDeletedId(null);
  }

  return (
    <PanelSection title={labels.paragraphTitle}>
      <p className="mlv-small">{writing ? labels.applyReady : labels.applyHint}</p>
      <ul aria-label={labels.listLabel} className="mlv-styles__list">
        {paragraphStyles.map((style) => (
          <li key={style.id}>
            <LineButton
              aria-pressed={style === selected}
              className="mlv-styles__style"
              onMouseDown={writing && keepCaret}
              onClick={() => {
                // A click selects the row for the links below whether or not the author is
                // writing; the style goes to the text only when `writing` is there.
                setSelectedId(style.id);
                writing?.apply(style.id);
              }}
              onDoubleClick={() => onEditParagraph(style.id)}
            >
              <span className="mlv-own mlv-cut">
                {style.id === writing?.styleId && <b aria-hidden="true">● </b>}
                {style.name}
              </span>
              <Summary style={style} {...props} />
            </LineButton>
          </li>
        ))}
      </ul>
      <div>
        <Button ref={newStyle} onClick={() => onEditParagraph(null)}>
          {labels.newParagraph}
        </Button>
        <Links>
          <Button kind="link" disabled={!selected} onClick={() => selected && onEditParagraph(selected.id)}>
            {labels.edit}
          </Button>
          <Button kind="link" disabled={!selected} onClick={() => selected && onDuplicateParagraph(selected.id)}>
            {labels.duplicate}
          </Button>
          <Button
            kind="link"
            disabled={!selected || paragraphStyles.length === 1}
            onClick={() => selected && setDeletedId(selected.id)}
          >
            {labels.remove}
          </Button>
        </Links>
      </div>
      {toDelete && (
        <ConfirmDelete
          {...props}
          style={toDelete}
          onCancel={endDeleting}
          onConfirm={() => {
            // Both ids are cleared before the parent hears of the deletion, so neither state keeps
            // pointing at the deleted style. `toDelete` is still the style of this render, so its
            // id can be passed on afterwards.
            endDeleting();
            setSelectedId(null);
            props.onDeleteParagraph(toDelete.id);
          }}
        />
      )}
    </PanelSection>
  );
}

/**
 * Hands styleSummary both the style as stored and the style as drawn, with inherited values filled
 * in. If resolving yields nothing, the stored style serves as both.
 */
function Summary({ style, styles, labels }: { readonly style: ParagraphStyle } & StylesPanelProps) {
  const drawn = resolveStyle(styles.paragraphStyles, style.id) ?? style;
  const summary = styleSummary(style, drawn, "paragraph", labels);
  return (
    <span className="mlv-small mlv-cut" title={summary}>
      {summary}
    </span>
  );
}

interface ConfirmDeleteProps extends Pick<StylesPanelProps, "labels" | "usageOf"> {
  readonly style: ParagraphStyle;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

/**
 * Names what uses the style before it goes. The focus starts on the refusing button, so pressing
 * Enter at once deletes nothing, and Escape inside the question cancels as well.
 */
function ConfirmDelete({ style, labels, usageOf, onConfirm, onCancel }: ConfirmDeleteProps) {
  const id = useId();
  const { semantic, frames } = usageOf(style.id);
  // Walking USES gives the places in its order, whatever the order in `semantic`: epigraph and
  // paragraph come out as the paragraph label, then the epigraph label. Block types outside USES
  // are not named. flatMap returns a new array, so the push below leaves USES alone.
  const places = USES.flatMap(([type, text]) => (semantic.includes(type) ? labels[text] : []));
  if (frames > 0) places.push(labels.inUseWhere(frames));
  return (
    <div role="alertdialog" aria-labelledby={id} className="mlv-styles__confirm" onKeyDown={closeOnEscape(onCancel)}>
      <p id={id} className="mlv-heading">
        {labels.confirmDelete(style.name)}
      </p>
      {places.length > 0 && <p className="mlv-small">{labels.usedIn(places.join(", "))}</p>}
      <div className="mlv-styles__answers">
        <Button onClick={onConfirm}>{labels.confirmYes}</Button>
        <Button autoFocus onClick={onCancel}>
          {labels.confirmNo}
        </Button>
      </div>
    </div>
  );
}

function Uses({ styles, labels, onUse }: StylesPanelProps) {
  const options = styles.paragraphStyles.map(({ id, name }) => ({ value: id, text: name }));
  return (
    <PanelSection title={labels.usesTitle}>
      <p className="mlv-small">{labels.usesHint}</p>
      {USES.map(([type, text]) => {
        // A type without a style becomes "", which matches the dash option added for that case
        // only. Once a style is chosen the dash is gone, so a use can be moved to another style
        // here but not emptied.
        const used = styles.semanticMap[type] ?? "";
        return (
          <Select
            key={type}
            label={labels[text]}
            value={used}
            options={used ? options : [{ value: "", text: "—" }, ...options]}
            onChange={(id) => onUse(type, id)}
          />
        );
      })}
    </PanelSection>
  );
}

/**
 * Keeps no selection, unlike the paragraph list: the name opens the editor, and the round button,
 * drawn only while writing, applies the style.
 */
function CharacterStyles(props: StylesPanelProps) {
  const { styles, labels, writing, onEditCharacter, onDeleteCharacter } = props;
  const { characterStyles } = styles;
  return (
    <PanelSection title={labels.characterTitle}>
      {writing && characterStyles.length > 0 && (
        <Button disabled={!writing.characterId} onMouseDown={keepCaret} onClick={() => writing.applyCharacter(null)}>
          {labels.charNone}
        </Button>
      )}
      {characterStyles.length === 0 && <p className="mlv-small">{labels.emptyCharacter}</p>}
      <ul className="mlv-styles__list">
        {characterStyles.map(({ id, name }) => (
          <RemovableRow key={id} name={name} labels={labels} onRemove={() => onDeleteCharacter(id)}>
            {writing && (
              <IconButton
                aria-label={`${labels.charApply} ${name}`}
                hint={`${labels.charApply} ${name}`}
                pressed={id === writing.characterId}
                onMouseDown={keepCaret}
                onClick={() => writing.applyCharacter(id)}
              >
                {id === writing.characterId ? "●" : "A"}
              </IconButton>
            )}
            <LineButton title={name} onClick={() => onEditCharacter(id)}>
              <span className="mlv-own mlv-cut">{name}</span>
            </LineButton>
          </RemovableRow>
        ))}
      </ul>
      <Button onClick={() => onEditCharacter(null)}>{labels.newCharacter}</Button>
    </PanelSection>
  );
}

/**
 * Draws each font's name in that font. Adding and removing are started without waiting for their
 * promises; the rows follow the `fonts` prop.
 */
function ProjectFonts({ labels, fonts }: StylesPanelProps) {
  return (
    <PanelSection title={labels.fontsTitle}>
      {fonts.fonts.length === 0 && <p className="mlv-small">{labels.fontsNone}</p>}
      <ul className="mlv-styles__list">
        {fonts.fonts.map(({ id, name, family, weight, italic }) => (
          <RemovableRow key={id} name={name} labels={labels} onRemove={() => void fonts.remove(id)}>
            <span
              className="mlv-styles__font mlv-cut"
              title={name}
              style={{
                fontFamily: fontFamilyCss(family),
                fontWeight: weight,
                fontStyle: italic ? "italic" : "normal",
              }}
            >
              {name}
            </span>
          </RemovableRow>
        ))}
      </ul>
      <Button onClick={() => void fonts.add()}>{labels.fontsAdd}</Button>
      <p className="mlv-small">{labels.fontsHint}</p>
    </PanelSection>
  );
}

interface RemovableRowProps {
  readonly name: string;
  readonly labels: StyleLabels;
  readonly onRemove: () => void;
  /**
   * Drawn before the remove button, which stays last in the row.
   */
  readonly children: ReactNode;
}

function RemovableRow({ name, labels, onRemove, children }: RemovableRowProps) {
  return (
    <li className="mlv-styles__row">
      {children}
      <IconButton
        icon={<CloseIcon />}
        label={`${labels.remove} ${name}`}
        onClick={(press) => {
          // The row takes its button along. The one below the list adds another such thing.
          const below = press.currentTarget.closest("ul")?.nextElementSibling;
          // Must run before onRemove, while the button is still in the list. It relies on the
          // markup of both callers, where the add button directly follows the list; an element put
          // between them would be picked instead.
          if (below instanceof HTMLElement) below.focus();
          onRemove();
        }}
      />
    </li>
  );
}

/** The text on the page keeps the keyboard and what is selected in it. */
function keepCaret(press: MouseEvent): void {
  // Moving the focus is the browser's default action on mouse down, so it has to be stopped here;
  // the click still follows and runs onClick.
  press.preventDefault();
}
