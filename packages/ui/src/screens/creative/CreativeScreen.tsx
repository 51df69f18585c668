/*
 * Shows one creative tool at a time beside a list of them, or below a select in a narrow window.
 * The chosen section is the one piece of state here, and it picks the component to render.
 * Changing it unmounts the tool before, so what a tool must not lose has to be kept outside its
 * own state or saved as it goes.
 */
import { Columns, Select, SideNav, Strip, useNarrowWindow } from "@marlevo/kit";
import { type ComponentType, useState } from "react";
import { t } from "../../i18n/t";
import { Challenges } from "./Challenges";
import { CharacterCreator } from "./CharacterCreator";
import { FreeSprint } from "./FreeSprint";
import { IdeaInbox } from "./IdeaInbox";
import { StuckScene } from "./StuckScene";
import { Tips } from "./Tips";
import { Triggers } from "./Triggers";

/**
 * The order of the entries in the navigation. Each value is also part of a translation key.
 */
const SECTIONS = ["triggers", "character", "stuck", "sprint", "ideas", "challenges", "tips"] as const;
export type CreativeSection = (typeof SECTIONS)[number];

/**
 * The Record type makes a section without a component a compile error.
 */
const TOOLS: Readonly<Record<CreativeSection, ComponentType>> = {
  triggers: Triggers,
  character: CharacterCreator,
  stuck: StuckScene,
  sprint: FreeSprint,
  ideas: IdeaInbox,
  challenges: Challenges,
  tips: Tips,
};

/** Help for a stuck afternoon, one tool at a time. None of them writes into the author's scenes. */
export function CreativeScreen() {
  const [section, setSection] = useState<CreativeSection>("triggers");
  const Tool = TOOLS[section];
  const entries = SECTIONS.map((value) => ({ value, text: t(`creative.sections.${value}`) }));
  return (
    <Columns>
      {useNarrowWindow() ? (
        <Strip className="mlv-creative__bar">
          <Select quiet label={t("creative.nav")} value={section} options={entries} onChange={setSection} />
        </Strip>
      ) : (
        <SideNav
          label={t("creative.nav")}
          intro={t("creative.intro")}
          entries={entries}
          current={section}
          onChoose={setSection}
        />
      )}
      <Tool />
    </Columns>
  );
}
