/*
 * Shows one challenge drawn at random and swaps it on request, handing the current id to the next
 * draw. With fewer than two challenges there is nothing to swap to, so the button is disabled.
 */
import { CHALLENGES, pickChallenge } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../i18n/t";
import "./Challenges.css";
import { ToolScreen } from "./ToolScreen";

/** One exercise at a time. */
export function Challenges() {
  // The function form draws at mount, not again with each render.
  const [challenge, setChallenge] = useState(() => pickChallenge(Math.random));
  return (
    <ToolScreen tool="challenges">
      <div className="mlv-challenge">
        <div aria-live="polite">
          <h2>{challenge.title}</h2>
          <p>{challenge.instruction}</p>
        </div>
        <Button
          kind="primary"
          disabled={CHALLENGES.length < 2}
          onClick={() => setChallenge(pickChallenge(Math.random, challenge.id))}
        >
          {t("creative.challenges.another")}
        </Button>
      </div>
    </ToolScreen>
  );
}
