import { Tabs } from "@marlevo/kit";
import { type ReactNode, useState } from "react";
import { useLabels } from "../workspace/labels";
import "./Docks.css";

type Dock = "pages" | "styles" | "book";

/** The panels beside the pages, one at a time. One that isn't given has no tab. */
export function Docks({ panels }: { readonly panels: Readonly<Partial<Record<Dock, ReactNode>>> }) {
  const { docks, dockPages, dockStyles, dockBook } = useLabels();
  const [chosen, setChosen] = useState<Dock>("pages");
  const tabs = [
    { value: "pages", text: dockPages },
    { value: "styles", text: dockStyles },
    { value: "book", text: dockBook },
  ] as const;
  const given = tabs.filter(({ value }) => panels[value]);
  const current = given.find(({ value }) => value === chosen) ?? given[0];
  if (!current) return null;
  return (
    <aside className="mlv-side mlv-side--right mlv-docks" aria-label={current.text}>
      <Tabs label={docks} tabs={given} value={current.value} onChange={setChosen}>
        {panels[current.value]}
      </Tabs>
    </aside>
  );
}
