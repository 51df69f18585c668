/*
 * Turns the lines that a layout has worked out into SVG paths, with a word on each link that has a
 * label. The outer component runs again for new links or lines, while its memoised parts get plain
 * strings and numbers, so a path or word whose values stayed equal is not rendered again.
 */
import type { GraphLink, LinkKind, NetworkLine } from "@marlevo/core";
import { memo, useId } from "react";
import { linePath, wordPlace } from "./diagramShapes";

interface BondsProps {
  readonly links: readonly GraphLink[];
  readonly lines: ReadonlyMap<string, NetworkLine>;
}

/** The links of a network, and the words on them. */
export const Bonds = memo(function Bonds({ links, lines }: BondsProps) {
  // Ids hold for the whole document, so each drawing needs its own for `url()` to find the right
  // marker.
  const arrowId = useId();
  // A link without a line, such as one whose end has no place, is left out.
  const drawn = links.flatMap((link) => {
    const line = lines.get(link.id);
    return line ? [{ link, path: linePath(line), word: wordPlace(line) }] : [];
  });
  // Words come in a second pass, as SVG paints in document order and no line should run over them.
  return (
    <>
      <marker
        id={arrowId}
        viewBox="0 0 10 10"
        refX="9"
        refY="5"
        markerWidth="12"
        markerHeight="12"
        markerUnits="userSpaceOnUse"
        orient="auto"
      >
        <path d="M0 .5 10 5 0 9.5z" />
      </marker>
      {drawn.map(({ link: { id, kind }, path }) => (
        <Bond key={id} id={id} kind={kind} path={path} arrowId={arrowId} />
      ))}
      {drawn.map(({ link: { id, label }, word }) => label && <Word key={id} id={id} text={label} {...word} />)}
    </>
  );
});

interface BondProps {
  readonly id: string;
  readonly kind: LinkKind;
  readonly path: string;
  readonly arrowId: string;
}

const Bond = memo(function Bond({ id, kind, path, arrowId }: BondProps) {
  const head = kind === "cause" ? `url(#${arrowId})` : undefined;
  // `Diagram` finds the path by `data-line` when it lifts it for a drag.
  return <path data-line={id} className={`mlv-bond mlv-bond--${kind}`} d={path} markerEnd={head} />;
});

interface WordProps {
  readonly id: string;
  readonly text: string;
  readonly x: number;
  readonly y: number;
}

const Word = memo(function Word({ id, text, x, y }: WordProps) {
  return (
    <text data-word={id} className="mlv-bond-word" x={x} y={y}>
      {text}
    </text>
  );
});
