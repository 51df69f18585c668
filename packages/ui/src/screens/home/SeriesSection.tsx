/*
 * Draws one series as a heading that can be renamed and its books as rows in the order given. The
 * heading swaps between a button and a field, and finish decides both whether the name changes and
 * who gets the keyboard afterwards. The new name comes back through the name prop once the
 * controller has stored it.
 */
import { cleanSeriesName, type RecentProject } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { useState } from "react";
import { RenameInput } from "../../components/RenameInput";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { RecentRow } from "./RecentRow";

export interface SeriesSectionProps {
  readonly name: string;
  /** In their order. */
  readonly projects: readonly RecentProject[];
}

export function SeriesSection({ name, projects }: SeriesSectionProps) {
  const { renameSeries } = useController();
  // Renamed looks like idle, except that the button that comes back asks for the keyboard.
  const [step, setStep] = useState<"idle" | "renaming" | "renamed">("idle");

  function finish(typed: string | null): void {
    // Must be read while the field is ending. If the field still has the keyboard, as after Enter,
    // the button takes it; during a blur the body is active, so after Tab the button leaves it
    // where it went.
    const isStillThere = document.activeElement !== document.body;
    setStep(isStillThere ? "renamed" : "idle");
    // A null, a blank and an unchanged name all end here without a call to the controller.
    const newName = cleanSeriesName(typed ?? "");
    if (newName !== "" && newName !== name) void renameSeries(name, newName);
  }

  return (
    <section aria-label={t("series.section", { name })} className="mlv-series">
      <div className="mlv-series__head">
        {step === "renaming" ? (
          <RenameInput label={t("series.renameLabel", { name })} initial={name} maxLength={60} onDone={finish} />
        ) : (
          <>
            <h3 className="mlv-cut" title={name}>
              {name}
            </h3>
            <Button
              kind="link"
              autoFocus={step === "renamed"} // it takes the keyboard back from the field
              aria-label={t("series.renameNamed", { name })}
              onClick={() => setStep("renaming")}
            >
              {t("series.rename")}
            </Button>
          </>
        )}
      </div>
      <ul>
        {projects.map(({ path, title }, index) => (
          <RecentRow
            key={path}
            path={path}
            title={title}
            series={name}
            isFirst={index === 0}
            isLast={index === projects.length - 1}
          />
        ))}
      </ul>
    </section>
  );
}
