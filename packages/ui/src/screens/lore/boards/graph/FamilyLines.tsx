import type { FamilyLine } from "@marlevo/core";
import { memo } from "react";

/** A line parts those that it crosses. The double lines of partners come last, so that children begin below them. */
export const FamilyLines = memo(function FamilyLines({ lines }: { readonly lines: readonly FamilyLine[] }) {
  const toChildren = lines.filter(({ kind }) => kind === "parent");
  const partners = lines.filter(({ kind }) => kind === "partner");
  return (
    <>
      {toChildren.map(pathOf).map((path) => (
        <g key={path}>
          <path className="mlv-kin mlv-kin--ground" d={path} />
          <path className="mlv-kin" d={path} />
        </g>
      ))}
      {partners.map(pathOf).map((path) => (
        <g key={path}>
          <path className="mlv-kin mlv-kin--pair" d={path} />
          <path className="mlv-kin mlv-kin--gap" d={path} />
        </g>
      ))}
    </>
  );
});

function pathOf({ strokes }: FamilyLine): string {
  return strokes.map(([fromX, fromY, toX, toY]) => `M${fromX} ${fromY}L${toX} ${toY}`).join("");
}
